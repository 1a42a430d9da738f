/*
 * Runs PaymentMethodSelectorComponent against a stubbed UserService and checks which method it
 * proposes and what it tells its host. Both outputs write into one list, events, so an exact
 * comparison of that list also proves that nothing else was emitted, or emitted twice. open() has
 * to come first in each test, since it empties the list, sets the stubs and creates the component,
 * whose first render starts the request.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Observable, of, throwError } from 'rxjs';
import type { PaymentMethod } from '../../core/records/payment-method';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { PaymentMethodSelectorComponent } from './payment-method-selector.component';

const visa = { id: 1, userId: 7, paymentType: 1, cardType: 1, last4: '1111' };
/**
 * Preferred, but owned by user 8 while the token stub says 7, so being the default must not be
 * enough to get it proposed.
 */
const colleagues = { id: 3, userId: 8, paymentType: 1, cardType: 1, last4: '2222', preferred: true };
const invoice = { id: 2, userId: 7, paymentType: 10, typeName: 'Invoicing', preferred: true };
const NOT_LOADED = 'We had a problem fetching your payment methods.';

describe('PaymentMethodSelectorComponent', () => {
  let fixture: ComponentFixture<PaymentMethodSelectorComponent>;
  let events: (string | undefined)[];

  async function open(reply: Observable<object>, onlyAllowCCs = false): Promise<void> {
    events = [];
    vi.spyOn(TestBed.inject(AuthService), 'getUserIdFromToken').mockReturnValue(7);
    answerWith(reply);
    fixture = TestBed.createComponent(PaymentMethodSelectorComponent, {
      bindings: [
        inputBinding('onlyAllowCCs', () => onlyAllowCCs),
        outputBinding<PaymentMethod | undefined>('selectedPaymentMethodChange', (method) =>
          events.push(method?.paymentAlias),
        ),
        outputBinding('noPaymentMethodsEvent', () => events.push('none stored')),
      ],
    });
    await fixture.whenStable();
  }

  function answerWith(reply: Observable<object>): void {
    const answer = reply as ReturnType<UserService['getPaymentMethods']>;
    vi.spyOn(TestBed.inject(UserService), 'getPaymentMethods').mockReturnValue(answer);
  }

  const stored = (...paymentMethods: object[]) => of({ responseCode: 100, paymentMethods });

  // In the last case the reply isn't empty, so 'none stored' is not emitted. The card filter then
  // leaves nothing, and setting the choice from undefined to undefined makes the model emit
  // nothing either.
  it.each([
    ['the preferred method', stored(visa, invoice), false, ['Default (Invoicing)']],
    ['a card if the host allows only cards', stored(invoice, visa), true, ['Visa ending in 1111']],
    ["a card of the user, and not a colleague's", stored(colleagues, visa), false, ['Visa ending in 1111']],
    ['nothing if no card is saved', stored(invoice), true, []],
  ])('proposes %s', async (_, reply, onlyAllowCCs, chosen) => {
    await open(reply, onlyAllowCCs);
    expect(events).toEqual(chosen);
  });

  it('reports that the user has no payment methods', async () => {
    await open(stored());
    expect(events).toEqual(['none stored']);
  });

  it('shows an error until the payment methods have loaded', async () => {
    await open(throwError(() => 'Server error'));
    expect(fixture.nativeElement.textContent).toContain(NOT_LOADED);
    // Replaces the failing answer before the retry. The single event at the end shows that the
    // failed attempt emitted nothing.
    answerWith(stored(visa));
    await fixture.componentInstance.getPaymentMethods();
    await fixture.whenStable();
    expect(fixture.nativeElement.textContent).not.toContain(NOT_LOADED);
    expect(events).toEqual(['Visa ending in 1111']);
  });
});
