/*
 * Turns clicks, request outcomes, quotes and bookings into events for two destinations: the
 * analytics bus and the backend's log. Clicks and request outcomes pass checkEventValues and then
 * `track`, which feeds both. Conversions and leads push their own bus events and log theirs
 * through `trackSuccess`. Both ways meet in `trackEvent`, which adds page, keys and identity and
 * picks the user or the visitor endpoint. The session key is refreshed on creation, and afterwards
 * whenever refreshSessionKey is called.
 */
import { HttpClient, HttpHeaders } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { Angulartics2, Angulartics2GoogleTagManager } from 'angulartics2';
import { USER_EVENT_TYPE, UserEventType } from '../constants/user-event-type';
import { AuthService } from '../session/auth.service';
import { SETTINGS } from '../../platform/settings';
import { NewuserService } from '../user/newuser.service';
import { isEmpty } from '../utilities/emptiness';
import { consoleLog } from '../../platform/log';
import { withoutSecrets } from '../../platform/analytics/secret-free-address';
import {
  eventDetail,
  LoggedRequest,
  TagManagerEvent,
  UserDetails,
  UserEvent,
  UserEventDraft,
} from './user-event';
import { VisitorKeysService } from './visitor-keys.service';

type MaybeEventType = UserEventType | null | undefined;

/**
 * The labelled tuples let the public methods pass their arguments on as rest parameters, so the
 * order here is the order callers must use.
 */
type RequestReply = [request: LoggedRequest, sent: unknown, responseCode?: number];
type RequestOutcome = [component: string, label: string, ...RequestReply];

/** Records what visitors do, in the backend's log and on the analytics bus. It never fails, and callers don't wait. */
@Service()
export class EventTrackingService {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly settings = inject(SETTINGS);
  private readonly analytics = inject(Angulartics2);
  private readonly authService = inject(AuthService);
  private readonly newuserService = inject(NewuserService);
  private readonly visitorKeys = inject(VisitorKeysService);

  /**
   * Read once, when the service is created, so `visitorKeys` has to be declared above it. The
   * session key can change and is therefore read through a getter.
   */
  readonly persistentKey = this.visitorKeys.persistentKey;
  /** The id of the prospect that the visitor has become since the client was loaded, or 0. */
  prospectId = 0;
  /**
   * Spread into each event after the caller's fields and the page address, so an equally named
   * field in here replaces those.
   */
  userDetails: UserDetails = {};

  constructor() {
    this.refreshSessionKey();
    inject(Angulartics2GoogleTagManager).pushLayer({ persistentKey: this.persistentKey });
  }

  get sessionKey(): string | null {
    return this.visitorKeys.sessionKey;
  }

  refreshSessionKey(): void {
    this.visitorKeys.refreshSessionKey();
  }

  /** Returns whether there is an event type to record. Other missing values are only reported to developers. */
  static checkEventValues(
    component: string,
    label: string,
    eventType: MaybeEventType,
    endpoint: string,
    endpointParams: unknown,
  ): eventType is UserEventType {
    // These checks on component, label, endpoint and parameters only log; the result depends on
    // the event type alone.
    if (isEmpty(component)) consoleLog('missing component event param: ', component);
    if (isEmpty(label)) consoleLog('missing label event param: ', label);
    if (isEmpty(endpoint)) consoleLog('missing endpoint event param: ', endpoint);
    if (endpointParams === undefined || endpointParams === null)
      consoleLog('missing endpointParams param: ', endpointParams);

    // typeof null is "object" too, so the emptiness check has to catch null before the
    // destructuring below.
    if (isEmpty(eventType) || typeof eventType !== 'object') return false;
    const { label: name, value } = eventType;
    if (!isEmpty(name) && !isEmpty(value)) return true;
    const problem = 'missing eventType.label or eventType.value event param';
    consoleLog(`${problem} eventType.label: ${name}, eventType.value: ${value}`);
    return false;
  }

  trackSuccessEvent(...outcome: RequestOutcome): void {
    this.trackOutcome('success', ...outcome);
  }

  trackErrorEvent(...outcome: RequestOutcome): void {
    this.trackOutcome('error', ...outcome);
  }

  /** Returns a function that records whether a request succeeded. It is for components that judge several requests. */
  replyTracker(component: string) {
    // An arrow function keeps `this`, so a component can store the tracker or hand it on.
    return (isSuccess: boolean, ...reply: RequestReply): void => {
      if (isSuccess) this.trackSuccessEvent(component, 'success', ...reply);
      else this.trackErrorEvent(component, 'error', ...reply);
    };
  }

  trackClickEvent(component: string, label: string, eventType: MaybeEventType): void {
    // A click has no endpoint or parameters. The placeholder keeps checkEventValues from reporting
    // them as missing and is not sent.
    const noRequest = 'dummy value';
    if (EventTrackingService.checkEventValues(component, label, eventType, noRequest, noRequest))
      this.track('click', component, label, eventType);
  }

  clickForm(field: string, component: string): void {
    this.trackClickEvent(component, 'click', this.custom(USER_EVENT_TYPE.CLICK_FORM, field));
  }

  /** Returns the event type with a label that says more. */
  custom(eventType: UserEventType, suffix: string): UserEventType {
    // Copies the shared constant instead of changing it. The value stays the same, so "click form
    // - zip" is still logged under the type of "click form".
    return { ...eventType, label: `${eventType.label} - ${suffix}` };
  }

  /** Completes an event and sends it to the backend's log, but not to the analytics bus. */
  trackEvent({ ga, internal, test: _test, ...event }: UserEventDraft): void {
    // Taking `ga`, `internal` and `test` out here keeps them from being sent as fields of their
    // own; the first two travel encoded in `detail`.
    const { sessionKey, persistentKey } = this;
    const complete: UserEvent = {
      ...event,
      appVersion: this.settings.appVersion,
      ...(this.router.url && { pageUrl: withoutSecrets(this.router.url) }),
      ...this.userDetails,
      ...(sessionKey && { sessionKey }),
      persistentKey,
      ...((ga ?? internal) && { detail: eventDetail(ga, internal) }),
    };

    // Without a login, or with a falsy id in the token, this is falsy and the event goes to the
    // visitor log.
    const userId = this.authService.loggedIn() && this.authService.getUserIdFromToken();
    if (userId) return this.userEventAuthed({ ...complete, userId });
    // A prospect id set on this service wins; at 0 the one from NewuserService is used. If that is
    // missing too, the field is left out.
    const prospectId = this.prospectId > 0 ? this.prospectId : this.newuserService.getProspectId();
    this.userEvent(prospectId ? { ...complete, prospectId } : complete);
  }

  /** Sends an event of a visitor as it is. */
  userEvent(event: UserEvent): void {
    this.post('/user/clientevent', event, this.authService.getBasicAuthHeaders());
  }

  /** Sends an event of the signed-in user as it is. */
  userEventAuthed(event: UserEvent): void {
    this.post('/user/userevent', event, this.authService.getAuthHeaders());
  }

  /** Records that somebody has booked, or asked for a custom quote. */
  logConversion(
    isNewUser: boolean,
    isCustomQuote: boolean,
    ecommerce: object,
    value: number | string,
    component: string,
  ): void {
    // A custom quote has no price yet, so `value` and `ecommerce` go unused, the lead is pushed
    // with 0.00, and no purchase is reported.
    if (isCustomQuote) {
      const category = isNewUser ? 'create account' : 'custom service';
      this.push('request quote', { category, label: 'success' });
      const quote = { content_name: 'custom_quote', content_category: 'quote' };
      this.push('Lead', { value: '0.00', currency: 'USD', ...quote });
      const { NEW_USER_CUSTOM_QUOTE, EXISTING_USER_CUSTOM_QUOTE } = USER_EVENT_TYPE;
      // Uses trackSuccess because the bus events were pushed above; going through `track` would
      // put another one on the bus.
      this.trackSuccess(isNewUser ? NEW_USER_CUSTOM_QUOTE : EXISTING_USER_CUSTOM_QUOTE, component);
      return;
    }

    const purchase = { label: 'success', gtmCustom: { ecommerce } };
    if (isNewUser) {
      this.push('book appointment', { category: 'new user payment', ...purchase });
      this.push('CompleteRegistration');
    } else {
      this.push('book', { category: 'review appointment', ...purchase });
    }
    // Pushed for new and existing customers alike. A new customer's booking thus makes three bus
    // events but one log entry.
    this.push('Purchase', { value, currency: 'USD' });
    const { NEW_USER_BOOKED_JOB, EXISTING_USER_BOOKED_JOB } = USER_EVENT_TYPE;
    this.trackSuccess(isNewUser ? NEW_USER_BOOKED_JOB : EXISTING_USER_BOOKED_JOB, component);
  }

  /** Records that somebody has seen a price. */
  logLead(isSignedIn: boolean, value: number | string, component: string): void {
    const action = isSignedIn ? 'get authed quote' : 'get unauthed quote';
    this.push(action, { category: 'cart', label: 'success' });
    const content_name = isSignedIn ? 'instant_quote' : 'instant_quote_newuser';
    this.push('Lead', { value, currency: 'USD', content_name, content_category: 'quote' });
    const { EXISTING_USER_ESTIMATE, NEW_USER_ESTIMATE } = USER_EVENT_TYPE;
    this.trackSuccess(isSignedIn ? EXISTING_USER_ESTIMATE : NEW_USER_ESTIMATE, component);
  }

  private trackOutcome(category: string, ...outcome: RequestOutcome): void {
    const [component, label, { path: endpoint, eventType }, endpointParams, responseCode] = outcome;
    // An unusable event type drops the whole outcome, from the bus as well as from the log.
    if (EventTrackingService.checkEventValues(component, label, eventType, endpoint, endpointParams))
      this.track(category, component, label, eventType, {
        responseCode,
        internal: { endpoint, endpointParams },
      });
  }

  private track(
    category: string,
    component: string,
    label: string,
    { value: type, label: name }: UserEventType,
    outcome?: Pick<UserEventDraft, 'responseCode' | 'internal'>,
  ): void {
    // The two destinations use "category" differently: for a failed request in add-payment the bus
    // gets category "add-payment" and label "error", while the log gets category "error" and
    // component "add-payment".
    const ga = { action: name, properties: { category: component, label } };
    this.analytics.eventTrack.next(ga);
    // For clicks `outcome` is undefined, and spreading that adds nothing.
    this.trackEvent({ category, type, name, component, ga, ...outcome });
  }

  /**
   * Passes neither `ga` nor `internal`, so these log entries carry no `detail`.
   */
  private trackSuccess({ value: type, label: name }: UserEventType, component: string): void {
    this.trackEvent({ category: 'success', type, name, component });
  }

  private push(action: string, properties?: TagManagerEvent['properties']): void {
    this.analytics.eventTrack.next({ action, properties });
  }

  private post(path: string, event: UserEvent, options: { headers: HttpHeaders }): void {
    // HttpClient sends nothing until it is subscribed to. The empty handler keeps a failed post
    // from surfacing as an unhandled error.
    this.http
      .post(this.authService.getBackendUrl(path), event, options)
      .subscribe({ error: () => undefined });
  }
}
