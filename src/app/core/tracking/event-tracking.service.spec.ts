/*
 * Checks where the event tracking service sends its events and what they contain. The fake HTTP
 * backend catches the posts to the log, and a subscription to the analytics bus collects in
 * `pushed` what goes there. The cases cover the choice between visitor and user log, the refusal
 * of unusable event types, the sequence of a booking's events and the renewal of the session key.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Angulartics2 } from 'angulartics2';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { NewuserService } from '../user/newuser.service';
import { EventTrackingService } from './event-tracking.service';
import type { UserEvent } from './user-event';

describe('EventTrackingService', () => {
  let backend: HttpTestingController;
  let pushed: unknown[];

  const tracking = () => TestBed.inject(EventTrackingService);
  const sent = (path: string): UserEvent =>
    backend.expectOne((request) => request.url.endsWith(path)).request.body as UserEvent;
  // atob yields one character per byte, so the bytes are collected first and then read as UTF-8.
  // Without that step a name such as "Zoë 中" would come out garbled.
  const detailOf = ({ detail = '' }: UserEvent): unknown =>
    JSON.parse(
      new TextDecoder().decode(Uint8Array.from(atob(detail), (character) => character.charCodeAt(0))),
    );

  beforeEach(() => {
    // The catch-all route lets a test navigate to any address, which then shows up as the event's
    // pageUrl.
    TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', children: [] }])] });
    backend = TestBed.inject(HttpTestingController);
    pushed = [];
    TestBed.inject(Angulartics2).eventTrack.subscribe((event) => pushed.push(event));
  });
  afterEach(() => vi.useRealTimers());

  it("sends a visitor's request to the client log, with the page but not its secrets", async () => {
    // This token ran out in 1970, so its user id must not send the event to the user log.
    const formerUser = tokenOf({ userid: 7, exp: 1 });
    TestBed.inject(CredentialStore).set('idToken', formerUser);
    await TestBed.inject(Router).navigateByUrl('/loginas?t=SECRET&jobId=12');
    TestBed.inject(NewuserService).setProspectId(42);
    const card = { nonce: 'SECRET', cardholder: 'Zoë 中' };
    tracking().trackErrorEvent(
      'add-payment',
      'error',
      { path: '/card', eventType: USER_EVENT_TYPE.CREATE_PAYMENT_METHOD },
      card,
      402,
    );

    const event = sent('/user/clientevent');
    expect(event).toMatchObject({
      category: 'error',
      type: 13,
      name: 'create payment method',
      component: 'add-payment',
      responseCode: 402,
      pageUrl: '/loginas?jobId=12',
      prospectId: 42,
      persistentKey: localStorage.getItem('persistentKey'),
      sessionKey: tracking().sessionKey,
    });
    const ga = { action: 'create payment method', properties: { category: 'add-payment', label: 'error' } };
    expect(detailOf(event)).toEqual({
      ga,
      internal: { endpoint: '/card', endpointParams: { cardholder: 'Zoë 中' } },
    });
    // The bus gets only the action and its properties; endpoint and parameters go to the backend
    // alone.
    expect(pushed).toEqual([ga]);
  });

  it('sends the events of a signed-in user to the user log', () => {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
    // A user id takes precedence, so this prospect id must not appear in the event.
    tracking().prospectId = 42;
    tracking().clickForm('zip', 'promo');

    const event = sent('/user/userevent');
    expect(event).toMatchObject({ userId: 7, category: 'click', name: 'click form - zip' });
    expect(event.prospectId).toBeUndefined();
    // The suffix belongs to a copy; the shared constant keeps its label.
    expect(USER_EVENT_TYPE.CLICK_FORM.label).toBe('click form');
  });

  // The last row is a declared event type that checkEventValues must still refuse.
  it.each([undefined, null, USER_EVENT_TYPE.CLICK_DIAG_WIZARD_ANSWER])(
    'records nothing under %j',
    (eventType) => {
      tracking().trackSuccessEvent('cart', 'success', { path: '/job', eventType }, {}, 100);
      backend.expectNone(() => true);
      expect(pushed).toEqual([]);
    },
  );

  it('reports a booking to the pixel as a purchase', () => {
    tracking().logConversion(true, false, { purchase: {} }, 99, 'cart');
    expect(pushed).toMatchObject([
      { action: 'book appointment', properties: { gtmCustom: { ecommerce: { purchase: {} } } } },
      { action: 'CompleteRegistration' },
      { action: 'Purchase', properties: { value: 99, currency: 'USD' } },
    ]);
    expect(sent('/user/clientevent')).toMatchObject({ type: 174, category: 'success', component: 'cart' });
  });

  it('makes a new session key when more than a quarter of an hour passes between navigations', () => {
    // Starting at 23:50 puts the first refresh at 00:04, so the key must also survive midnight.
    vi.useFakeTimers({ now: new Date(2026, 0, 1, 23, 50) });
    const first = tracking().sessionKey;
    vi.advanceTimersByTime(14 * 60_000);
    tracking().refreshSessionKey();
    expect(tracking().sessionKey).toBe(first);

    // The pause counts from the last refresh: 16 minutes from 00:04 to 00:20 exceed the quarter of
    // an hour.
    vi.advanceTimersByTime(16 * 60_000);
    tracking().refreshSessionKey();
    expect(tracking().sessionKey).not.toBe(first);
  });

  it('reads the stored key of the device, and makes a new session key if the stored one is damaged', () => {
    // Storage has to be filled before the first call of tracking(), because the service reads its
    // keys while it is being created.
    localStorage.setItem('persistentKey', 'device');
    localStorage.setItem('sessionKey', '{damaged');
    expect(tracking().persistentKey).toBe('device');
    expect(tracking().sessionKey).toMatch(/^[A-Za-z0-9]{24}$/);
  });
});
