/*
 * Runs the real component and its real `CardForm` against a fake gateway and a fake user service.
 * A test first changes the mocked replies it cares about, then calls `open`, which loads the card
 * fields, and `submit` or `press`, which act as the user would. These helpers end with `settle`,
 * so expectations see the finished page. The outputs write to the shared `events` list, which
 * shows what the parent was told and in which order.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import type { PaymentMethod } from '../../core/records/payment-method';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import type { Call } from '../../core/requests/call';
import { answered, refused } from '../../core/requests/call.testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { UserService } from '../../core/user/user.service';
import { CardFieldPlaces, CardGatewayError } from '../../platform/card-gateway/card-gateway';
import { AddPaymentMethodComponent } from './add-payment-method.component';

/**
 * Has no `paymentAlias`, so an alias that turns up in `events` was made by the component.
 */
const stored = { id: 5, paymentType: 1, cardType: 1, last4: '1111', preferred: true };
const NOT_ADDED = 'Error adding payment information. Please try again.';
/**
 * Expected where the component hands `reasonFor` a record without a message.
 */
const FALLBACK = 'Uh oh! Something went wrong! Please try again!';

describe('AddPaymentMethodComponent', () => {
  const fields = {
    tokenize: vi.fn(),
    remove: vi.fn(),
    describe: vi.fn(),
    focus: vi.fn(),
    // Decides how `CardForm.tokenize` treats a failure that names no fields: with false it marks
    // all of them, with true it would set `isRefused` instead.
    isValid: () => false,
  };
  const gateway = { createFields: vi.fn() };
  const userService = {
    unsupportedBrowser: null,
    user: () => ({ id: 7 }),
    getClientToken: vi.fn(),
    getPaymentMethodsForUser: () => answered({ responseCode: 100, paymentMethods: [] }),
    addPaymentMethod: vi.fn<(card: object, caller: string) => Call<object>>(),
  };
  let fixture: ComponentFixture<AddPaymentMethodComponent>;
  // Holds the alias of the chosen card and the word 'success', in the order of emission.
  let events: (string | undefined)[];

  // The mocks are shared by the whole suite, so each must lose its calls and replies from the
  // previous test before it gets the replies of a successful run.
  beforeEach(() => {
    fields.tokenize.mockReset().mockResolvedValue({ nonce: 'nonce-1', last4: '1111' });
    fields.remove.mockReset().mockResolvedValue(undefined);
    gateway.createFields.mockReset().mockResolvedValue(fields);
    userService.getClientToken.mockReset().mockReturnValue(answered({ responseCode: 100, token: 'client' }));
    userService.addPaymentMethod
      .mockReset()
      .mockReturnValue(answered({ responseCode: 100, paymentMethod: stored }));
    const outside = { cardGateway: async () => gateway };
    TestBed.configureTestingModule({
      providers: [
        { provide: SETTINGS, useValue: { outside, supportPhone: '206-555-0100' } },
        { provide: UserService, useValue: userService },
        { provide: EventTrackingService, useValue: { trackErrorEvent: () => undefined } },
      ],
    });
  });

  // The fields are requested right after the first render, so replies for that phase must be
  // mocked before this call.
  async function open(userId = 0): Promise<void> {
    events = [];
    fixture = TestBed.createComponent(AddPaymentMethodComponent, {
      bindings: [
        inputBinding('userId', () => userId),
        outputBinding<PaymentMethod>('selectedPaymentMethodChange', (method) =>
          events.push(method.paymentAlias),
        ),
        outputBinding('handleSuccessEvent', () => events.push('success')),
      ],
    });
    await settle();
  }

  // The timeout lets promise callbacks that are already waiting run first; `whenStable` then waits
  // until their changes are rendered.
  async function settle(): Promise<void> {
    await new Promise((resolve) => setTimeout(resolve));
    await fixture.whenStable();
  }

  async function submit(name = 'Dana Whitfield'): Promise<void> {
    const input: HTMLInputElement = fixture.nativeElement.querySelector('input');
    input.value = name;
    // Setting `value` from a script fires no event, so without this one the form would still hold
    // an empty name.
    input.dispatchEvent(new Event('input'));
    await press('Add payment method');
  }

  async function press(text: string): Promise<void> {
    const buttons: HTMLElement[] = Array.from(fixture.nativeElement.querySelectorAll('button'));
    // The label must match completely. If no button has it, nothing is clicked.
    buttons.find((button) => button.textContent.trim() === text)?.click();
    await settle();
  }

  function texts(selector: string): string[] {
    const elements: HTMLElement[] = Array.from(fixture.nativeElement.querySelectorAll(selector));
    return elements.map((element) => element.textContent.replace(/\s+/g, ' ').trim());
  }

  // With 0 the card goes to the signed-in user, whose id is 7 in the fake service; 12 is used as
  // it stands. Both the token request and the saved card must carry the same id.
  it.each([
    ['the signed-in user', 0, 7],
    ['an employee', 12, 12],
  ])('adds a card for %s', async (_, given, userId) => {
    await open(given);
    await submit();
    const card = { userId, nonce: 'nonce-1', description: '', preferred: true, cardholder: 'Dana Whitfield' };
    expect(userService.getClientToken).toHaveBeenCalledWith({ userId });
    expect(userService.addPaymentMethod).toHaveBeenCalledWith(card, 'add-payment');
    // The order matters: the parent has the card, with its alias, before it hears of the success.
    expect(events).toEqual(['Default (Visa ending in 1111)', 'success']);
  });

  it('adds no card for somebody whom another tab signs in while the gateway checks it', async () => {
    const authService = TestBed.inject(AuthService);
    authService.updateLogin(tokenOf({ userid: 7 }));
    // Switches from user 7 to user 8 while the component waits for the token, so the session it
    // began to watch before is over when the token arrives.
    fields.tokenize.mockImplementation(async () => {
      authService.updateLogin(tokenOf({ userid: 8 }));
      return { nonce: 'nonce-1', last4: '1111' };
    });
    await open();
    await submit();
    expect(userService.addPaymentMethod).not.toHaveBeenCalled();
  });

  it('sends nothing without a name', async () => {
    await open();
    await submit('');
    expect(texts('mat-error')).toEqual(['Please enter cardholder name']);
    // The required name stops the submission before its action runs, so the gateway is not asked
    // and the focus goes to the empty input.
    expect(document.activeElement).toBe(fixture.nativeElement.querySelector('input'));
    expect(fields.tokenize).not.toHaveBeenCalled();
  });

  // An 'invalid' failure marks just the listed keys. 'other' marks all five, because `isValid`
  // returns false here. The text for `cvv` is the one that the component passes to `CardForm` in
  // place of the standard text.
  it.each([
    [
      'only the fields that the gateway names',
      new CardGatewayError('invalid', ['cvv']),
      ['This field is required'],
    ],
    [
      'all fields after another failure',
      new CardGatewayError('other'),
      [
        'Invalid card number',
        'Invalid month',
        'Invalid year',
        'This field is required',
        'Please enter a valid zip',
      ],
    ],
  ])('marks %s', async (_, failure, messages) => {
    fields.tokenize.mockRejectedValue(failure);
    await open();
    await submit();
    expect(texts('.fields .field-error')).toEqual(messages);
    expect(userService.addPaymentMethod).not.toHaveBeenCalled();
  });

  // The last row is a reply that succeeds but contains no card. Its header and message stand in
  // adjoining elements, so `texts` joins them without a space.
  it.each([
    ['a refused card', refused({ responseCode: 402 }), NOT_ADDED],
    ['another refusal', refused({ responseCode: 408 }), FALLBACK],
    ['a success without a card', answered({ responseCode: 101 }), `Oops!${NOT_ADDED}`],
  ])('explains %s and lets the user try again', async (_, reply, message) => {
    userService.addPaymentMethod.mockReturnValue(reply);
    await open();
    await submit();
    expect(texts('[role=alert]')[0]).toContain(message);
    expect(events).toEqual([]);

    // The name is still in the form, so pressing the button again is enough for a second attempt,
    // which also has to clear the old error.
    userService.addPaymentMethod.mockReturnValue(answered({ responseCode: 100, paymentMethod: stored }));
    await press('Add payment method');
    expect(texts('[role=alert]')).toEqual([]);
    expect(events).toContain('success');
  });

  it('can try again if the first attempt has left a frame on the page', async () => {
    // The first call leaves a frame behind and fails. Later calls fail too if they find their
    // place occupied, so the second attempt succeeds only because `CardForm` empties the places
    // first. `taken` has to be read before the new frame is added.
    gateway.createFields.mockImplementation(async (_: string, { number }: CardFieldPlaces) => {
      const place = document.querySelector(number.container) as Element;
      const taken = place.hasChildNodes();
      place.append(document.createElement('iframe'));
      if (taken || gateway.createFields.mock.calls.length === 1) throw new CardGatewayError('fields');
      return fields;
    });
    await open();
    expect(texts('[role=alert]')[0]).toContain(NOT_ADDED);
    await press('Try again');
    expect(texts('[role=alert]')).toEqual([]);
    await submit();
    expect(events).toContain('success');
  });

  it('removes fields that load after the user has left the form', async () => {
    let arrive: (value: typeof fields) => void = () => undefined;
    // Stays pending until `arrive` is called, which puts the end of the component between the
    // request for the fields and their arrival.
    gateway.createFields.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
    await open();
    fixture.destroy();
    arrive(fields);
    // The removal happens in later promise callbacks, so the test polls for it. One call is right:
    // the late fields were never stored, so the cleanup of the form has nothing to remove.
    await vi.waitFor(() => expect(fields.remove).toHaveBeenCalledOnce());
  });
});
