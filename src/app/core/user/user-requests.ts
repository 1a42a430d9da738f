import { HttpErrorResponse } from '@angular/common/http';
import { catchError, defer, map, Observable, switchMap, tap, throwError } from 'rxjs';
import { RESPONSE_CODE } from '../constants/response-code';
import { USER_EVENT_TYPE, UserEventType } from '../constants/user-event-type';
import type { LandingPageDetail } from '../records/landing-page-detail';
import type { Location } from '../records/location';
import type { PaymentMethod } from '../records/payment-method';
import type { UserData } from '../records/user-data';
import type { OrgContext } from '../records/user-role';
import type { Vehicle } from '../records/vehicle';
import type { ApiResponse } from '../requests/api-response';
import { BaseRequestService, Credentials } from '../requests/base-request.service';
import { inject } from '@angular/core';
import { readRefusal } from '../utilities/pdf';
import { promoCodeOutcome } from '../tracking/promo-code-outcome';
import { UtilitiesService } from '../utilities/utilities.service';

type Reply<Fields = object> = ApiResponse & Readonly<Fields>;

/** A record that its own screens define; the service hands it on as it is. */
export type BackendRecord = Readonly<Record<string, unknown>>;

interface NamedRecord {
  readonly id: number;
  readonly name: string;
}

interface VehicleModel extends NamedRecord {
  readonly subModels?: readonly NamedRecord[];
}

/** What a screen sends. The fields that the service adds are not the screen's to give. */
export type Body = object;

/** The body of "/user/newprospect": an anonymous visitor's contact details and where the visit came from. */
export interface ProspectRequest {
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
  readonly [field: string]: unknown;
}

/**
 * One operation for every backend call about users, locations, vehicles, payments, invoices and job requests.
 * Screens never build requests; what an operation needs to know (path, credentials, event) stands here.
 */
export abstract class UserRequests extends BaseRequestService {
  protected readonly utilitiesService = inject(UtilitiesService);

  /** Where the selected role applies, or null when no role is selected. */
  abstract readonly selectedRoleOrgContext: OrgContext | null;

  // Accounts and contacts

  readonly checkAccountExists = this.judged<{ userExists: boolean }>(
    '/user/checkaccountexists',
    USER_EVENT_TYPE.CHECK_ACCOUNT_EXISTS,
    'client',
  );
  readonly findUsers = this.judged<{ users: readonly UserData[] }>('/user/findusers', null);
  readonly forgotPassword = this.judged('/user/forgotpassword', USER_EVENT_TYPE.FORGOT_PASSWORD, 'client');
  readonly getMinions = this.judgedForRole<{ minions: readonly UserData[] }>(
    '/user/getminions',
    USER_EVENT_TYPE.GET_MINIONS,
  );
  readonly createMinion = this.judged<{ userId: number }>(
    '/user/createminion',
    USER_EVENT_TYPE.CREATE_MINION,
  );
  readonly addSubAccount = this.judged<{ userId: number }>(
    '/user/addsubaccount',
    USER_EVENT_TYPE.ADD_SUB_ACCOUNT,
  );
  readonly getPartnerId = this.judged<{ partnerId: number }>(
    '/user/getpartnerid',
    USER_EVENT_TYPE.GET_PARTNER_ID,
    'client',
  );
  readonly updateAdChannel = this.judged('/user/updateadchannel', USER_EVENT_TYPE.UPDATE_AD_CHANNEL);
  readonly getLandingPageDetail = this.judged<{ landingPageDetail?: LandingPageDetail }>(
    '/user/getlandingpagedetail',
    USER_EVENT_TYPE.GET_LANDING_PAGE_DETAILS,
    'client',
  );
  readonly setCommunicationPreferences = this.judged(
    '/user/setcommunicationpreferences',
    USER_EVENT_TYPE.UPDATE_COMMUNICATION_PREFERENCES,
  );
  readonly assignJob = this.judged('/user/assignjob', null);

  readonly updateSidekick = this.unjudged('/user/updatesidekick');
  readonly disableUser = this.unjudged('/user/disableuser');
  readonly updateContact = this.unjudged('/user/updatecontact');
  readonly deleteContact = this.unjudged('/user/deletecontact');
  readonly getAccounts = this.unjudged<{ accounts: readonly BackendRecord[] }>(
    '/user/getaccounts',
    'administrator',
  );
  readonly subscribe = this.unjudged('/user/subscribe', 'client');
  readonly unsubscribe = this.unjudged('/user/unsubscribe', 'client');
  readonly nps = this.unjudged('/user/usernps');
  readonly feedback = this.unjudged('/user/feedback');

  newProspect(prospect: ProspectRequest, component: string): Observable<Reply<{ prospectId: number }>> {
    return this.request<Reply<{ prospectId: number }>>(
      '/user/newprospect',
      { ...prospect, ...this.visitorKeys() },
      component,
      USER_EVENT_TYPE.CREATE_PROSPECT,
      true,
    ).pipe(tap(({ prospectId }) => (this.eventTrackingService.prospectId = prospectId)));
  }

  addReferral(referral: Body, component: string) {
    return this.request<Reply<{ externalReferralId: number }>>(
      '/user/addreferral',
      { ...referral, ...this.visitorKeys() },
      component,
      USER_EVENT_TYPE.ADD_REFERRAL,
      true,
    );
  }

  /** HTTP failures reach the caller as they are: signing up must not end on the login page. */
  createUser(user: Body): Observable<Reply<{ userId?: number; user?: UserData; token?: string }>> {
    return this.post('/user/createuser', user, 'client');
  }

  updateUser(user: UserData, store = true) {
    return defer(() => {
      if (store) this.utilitiesService.setLocal('userData', JSON.stringify(user));
      return this.direct<Reply<{ fetchDate?: string }>>('/user/updateuser', user);
    });
  }

  updateUserStatus(userId: number, statusCode: number, component: string) {
    const body = { userId, statusCode };
    return this.request('/user/updateuserstatus', body, component, USER_EVENT_TYPE.UPDATE_USER_STATUS);
  }

  getCommunicationOptions(component: string) {
    return this.request<Reply<{ options: readonly BackendRecord[] }>>(
      '/user/getcommunicationoptions',
      {},
      component,
      USER_EVENT_TYPE.GET_COMMUNICATION_OPTIONS,
    );
  }

  getCommunicationPreferences(userId: number, component: string) {
    return this.request<Reply<{ preferences: readonly BackendRecord[] }>>(
      '/user/getcommunicationpreferences',
      { userId },
      component,
      USER_EVENT_TYPE.GET_COMMUNICATION_PREFERENCES,
    );
  }

  /** The reply's token becomes the session. */
  changePassword(login: Body) {
    return this.resetLogin('/user/resetlogin', login);
  }

  changeProviderPassword(login: Body) {
    return this.resetLogin('/provider/resetlogin', login);
  }

  // Locations

  readonly newLocation = this.judged<{ locationId: number; address?: Location }>(
    '/user/newlocation',
    USER_EVENT_TYPE.NEW_USER_ADD_LOCATION,
    'client',
  );
  readonly updateLocation = this.judgedForRole('/user/updatelocation', USER_EVENT_TYPE.UPDATE_LOCATION);
  readonly addSharedLocation = this.unjudged('/user/addsharedlocation');
  readonly removeLocation = this.unjudged('/user/removelocation');
  readonly deprecatedValidateLocation = this.unjudged<{ market?: string }>(
    '/user/validatelocation',
    'client',
  );

  /** Keeps the market of an address that is served. */
  validateLocation(location: Location, component: string) {
    return this.request<Reply<{ market?: string; state?: string }>>(
      '/user/validatelocation',
      location,
      component,
      USER_EVENT_TYPE.VALIDATE_LOCATION,
      true,
    ).pipe(
      tap(({ responseCode, market }) => {
        if (responseCode === RESPONSE_CODE.SUCCESS && market)
          this.utilitiesService.setLocal('market', market);
      }),
    );
  }

  addLocation(location: Location) {
    return this.direct<Reply<{ locationId?: number; address?: Location }>>(
      '/user/addlocation',
      this.withRole(location),
    );
  }

  getAllLocations(component: string) {
    return this.request<Reply<{ locations: readonly Location[] }>>(
      '/user/getlocations',
      this.withRole(this.ofUser()),
      component,
      USER_EVENT_TYPE.GET_LOCATION,
    );
  }

  // Vehicles

  readonly lookupVehicle = this.judged<{ vehicle?: Vehicle; vehicles?: readonly Vehicle[] }>(
    '/user/lookupvehicle',
    USER_EVENT_TYPE.LOOKUP_VEHICLE,
    'client',
  );
  readonly lookupVehicles = this.judged<{
    vehicles: readonly Vehicle[];
    existingVehicles: readonly Vehicle[];
    existingFleetVehicles: readonly Vehicle[];
    failedLookupVehicles: readonly Vehicle[];
  }>('/user/lookupvehicles', USER_EVENT_TYPE.LOOKUP_VEHICLES);
  readonly getVehicleMakes = this.judged<{ makes: readonly NamedRecord[] }>(
    '/user/getvehiclemakes',
    USER_EVENT_TYPE.GET_VEHICLE_MAKES,
    'client',
  );
  readonly newVehicle = this.judged<{ vehicle: Vehicle }>(
    '/user/newvehicle',
    USER_EVENT_TYPE.NEW_VEHICLE,
    'client',
  );
  readonly addVehicle = this.judged<{ vehicle: Vehicle; vehicleId: number }>(
    '/user/addvehicle',
    USER_EVENT_TYPE.ADD_VEHICLE,
  );
  readonly addVehicles = this.judged<{
    vehicles?: readonly Vehicle[];
    failedVehicles?: readonly Vehicle[];
  }>('/user/addvehicles', USER_EVENT_TYPE.ADD_VEHICLES);
  /** `fetchDate` is the record's new `updateDate`. */
  readonly updateVehicle = this.judged<{ fetchDate?: string; failedVehicles?: readonly Vehicle[] }>(
    '/user/updatevehicle',
    USER_EVENT_TYPE.UPDATE_VEHICLE,
  );
  readonly updateVehicleStatus = this.judged(
    '/user/updatevehiclestatus',
    USER_EVENT_TYPE.UPDATE_VEHICLE_STATUS,
  );
  readonly transferVehicle = this.judged('/user/transfervehicles', USER_EVENT_TYPE.TRANSFER_VEHICLES);
  readonly getVehicleModels = this.unjudged<{ models: readonly VehicleModel[] }>(
    '/user/getvehiclemodels',
    'client',
  );
  readonly getVehicleEngines = this.unjudged<{ engines: readonly NamedRecord[] }>(
    '/user/getvehicleengines',
    'client',
  );
  readonly importVehicles = this.unjudged<{ vehicles: readonly Vehicle[] }>('/user/importvehicles');
  readonly removeVehicle = this.unjudged('/user/removevehicle');
  readonly fetchVehicle = this.unjudged<{ vehicle: Vehicle }>('/user/fetchvehicle');

  /** A body is sent as it stands; without one the user's own vehicles are asked for. */
  getVehicles(component: string, body?: Body) {
    return this.request<Reply<{ vehicles: readonly Vehicle[] }>>(
      '/user/getvehicles',
      body ?? this.withRole(this.ofUser()),
      component,
      USER_EVENT_TYPE.GET_VEHICLES,
    );
  }

  // Payments and invoices

  readonly addPaymentMethod = this.judgedForRole<{ paymentMethod?: PaymentMethod; paymentMethodId?: number }>(
    '/transaction/addpaymentmethod',
    USER_EVENT_TYPE.CREATE_PAYMENT_METHOD,
  );
  readonly updatePaymentMethod = this.judgedForRole(
    '/transaction/updatepaymentmethod',
    USER_EVENT_TYPE.UPDATE_PAYMENT_METHOD,
  );
  readonly verifyPaymentMethod = this.judged(
    '/transaction/verifypaymentmethod',
    USER_EVENT_TYPE.VERIFY_PAYMENT_METHOD,
  );
  readonly viewTransactions = this.judged<{ transactions: readonly BackendRecord[] }>(
    '/transaction/viewtransactions',
    USER_EVENT_TYPE.VIEW_TRANSACTIONS,
  );
  readonly applyPayment = this.judged('/transaction/applypayment', USER_EVENT_TYPE.APPLY_PAYMENT);
  readonly getInvoices = this.judgedForRole<{ invoices: readonly BackendRecord[]; balance: number }>(
    '/transaction/getinvoices',
    USER_EVENT_TYPE.FLEET_GET_INVOICES,
  );
  readonly getInvoiceData = this.judged<{ invoiceData: BackendRecord }>(
    '/transaction/getinvoice',
    USER_EVENT_TYPE.FLEET_GET_INVOICES,
  );
  /** The payment gateway's client token. */
  readonly getClientToken = this.unjudged<{ token?: string }>('/transaction/getclienttoken', 'client');

  getPaymentMethods(component: string) {
    return this.getPaymentMethodsForUser(this.authService.getUserIdFromToken(), component);
  }

  getPaymentMethodsForUser(userId: number | null, component: string) {
    return this.request<Reply<{ paymentMethods: readonly PaymentMethod[] }>>(
      '/transaction/getpaymentmethods',
      this.withRole({ userId }),
      component,
      USER_EVENT_TYPE.GET_PAYMENT_METHODS,
    );
  }

  removePaymentMethod(paymentMethodId: number, component: string) {
    return this.request(
      '/transaction/removepaymentmethod',
      { paymentMethodId },
      component,
      USER_EVENT_TYPE.REMOVE_PAYMENT_METHOD,
    );
  }

  /** Keeps a code for a visitor, known by the device's persistent key. */
  savePromoCode(body: { token: string; promoCode: string }, component = '') {
    return this.promoCode('/transaction/savepromocode', body, component, true);
  }

  applyPromoCode(body: { userId: number; promoCode: string }, component = '') {
    return this.promoCode('/transaction/applypromocode', body, component, false);
  }

  getAllTransactions() {
    return this.direct<Reply<{ transactions: readonly BackendRecord[] }>>(
      '/transaction/viewtransactions',
      this.ofUser(),
    );
  }

  getCredits() {
    return this.direct<
      Reply<{
        credits: readonly BackendRecord[];
        creditTotal: number;
        discounts: readonly BackendRecord[];
        referralCode: string;
      }>
    >('/transaction/getusercredits', this.ofUser());
  }

  /** The invoice as a PDF file. A refusal comes as JSON in place of the file, and is the failure. */
  getInvoice(body: Body): Observable<Blob> {
    return defer(() => {
      const headers = this.authService.getAuthHeaders().headers.delete('cognito_sso');
      const url = this.authService.getBackendUrl('/transaction/getinvoice');
      return this.http.post(url, body, { headers, responseType: 'blob', observe: 'response' });
    }).pipe(
      catchError((failure: unknown) => this.handleError(failure)),
      switchMap(async (reply) => {
        const refusal = await readRefusal(reply.body);
        if (refusal) throw refusal;
        return this.utilitiesService.downloadPdf(reply);
      }),
    );
  }

  // Jobs and job requests

  readonly getJobNotes = this.unjudged('/job/getjobnotes');
  readonly getProvider = this.unjudged('/provider/getprovider', 'client');
  readonly getProviderRatings = this.unjudged('/provider/getproviderratings', 'client');
  readonly sendApplication = this.unjudged('/provider/providerapplication', 'client');

  getMarketData(body: { market: string }, component: string): Observable<Reply<{ market?: BackendRecord }>> {
    return this.request('/job/getmarket', body, component, USER_EVENT_TYPE.GET_MARKET);
  }

  createJobRequest(jobRequest: Body, component = '') {
    return this.request<Reply<{ jobRequestId: number }>>(
      '/job/addjobrequest',
      jobRequest,
      component,
      USER_EVENT_TYPE.CREATE_JOB_REQUEST,
    );
  }

  createJobRequests(jobRequests: readonly Body[], linkJobRequests: boolean, component: string) {
    const body = { jobRequests, linkJobRequests };
    return this.request('/job/addjobrequests', body, component, USER_EVENT_TYPE.CREATE_JOB_REQUESTS);
  }

  getAllJobs(body: Body = {}, component = '') {
    return this.request<Reply<{ jobs: readonly BackendRecord[]; providers?: readonly BackendRecord[] }>>(
      '/job/findjobs',
      this.withRole(body),
      component,
      USER_EVENT_TYPE.GET_ALL_JOBS,
    );
  }

  findJobRequests(body: Body = {}, component = '') {
    return this.request<Reply<{ jobRequests: readonly BackendRecord[] }>>(
      '/job/findjobrequests',
      this.withRole({ ...body, ...this.ofUser() }),
      component,
      USER_EVENT_TYPE.FIND_JOB_REQUESTS,
    );
  }

  /** Here a partial success is a failure, too. */
  findJobRequestsByUserId(body: Body) {
    return this.direct<Reply<{ jobRequests: readonly BackendRecord[] }>>(
      '/job/findjobrequests',
      this.withRole(body),
    ).pipe(
      map((reply) => {
        if (reply.responseCode !== RESPONSE_CODE.SUCCESS) throw reply;
        return reply;
      }),
    );
  }

  // Checks whose every reply is an answer

  fxServiceableZip(body: Body, component: string) {
    return this.passThroughNonSuccess(
      '/user/fxserviceablezip',
      body,
      USER_EVENT_TYPE.CHECK_FX_ZIP,
      component,
    );
  }

  qbServiceableLocation(body: Body, component: string) {
    return this.passThroughNonSuccess(
      '/user/qbserviceablelocation',
      body,
      USER_EVENT_TYPE.CHECK_QB_ZIP,
      component,
    );
  }

  /** The signed-in user's id, as most bodies name it. */
  protected ofUser(): { readonly userId: number | null } {
    return { userId: this.authService.getUserIdFromToken() };
  }

  /** The selected role's organisation, region and hub replace any that the caller set. */
  protected withRole<T extends object>(body: T): T {
    if (!this.selectedRoleOrgContext) return body;
    const { organizationId, regionId, hubId } = this.selectedRoleOrgContext;
    return { ...body, organizationId, regionId, hubId };
  }

  private judged<Fields = object>(
    path: string,
    eventType: UserEventType | null,
    credentials: 'client' | 'user' = 'user',
  ) {
    return (body: Body, component: string) =>
      this.request<Reply<Fields>>(path, body, component, eventType, credentials === 'client');
  }

  private judgedForRole<Fields = object>(path: string, eventType: UserEventType) {
    return (body: Body, component = '') =>
      this.request<Reply<Fields>>(path, this.withRole(body), component, eventType);
  }

  private unjudged<Fields = object>(path: string, credentials: Credentials = 'user') {
    return (body: Body) => this.direct<Reply<Fields>>(path, body, credentials);
  }

  private resetLogin(path: string, login: Body) {
    return defer(() => {
      const stillOpen = this.authService.watchSession();
      return this.direct<Reply<{ token?: string }>>(path, login).pipe(
        tap(({ responseCode, token }) => {
          if (responseCode === RESPONSE_CODE.SUCCESS && token && stillOpen())
            this.authService.updateLogin(token);
        }),
      );
    });
  }

  private visitorKeys() {
    const { persistentKey, sessionKey } = this.eventTrackingService;
    return { persistentKey, sessionKey };
  }

  private promoCode(path: string, body: Body, component: string, basicAuth: boolean) {
    const eventType = USER_EVENT_TYPE.SAVE_PROMO_CODE;
    return this.request(path, body, component, eventType, basicAuth).pipe(
      catchError((refusal: ApiResponse | string) => {
        const code = typeof refusal === 'string' ? 0 : refusal.responseCode;
        const label = promoCodeOutcome(code);
        if (label !== 'error')
          this.eventTrackingService.trackErrorEvent(component, label, eventType, path, body, code);
        return throwError(() => refusal);
      }),
    );
  }

  private passThroughNonSuccess(path: string, body: Body, eventType: UserEventType, component: string) {
    const endpoint = this.authService.getBackendUrl(path);
    return this.post<Reply>(path, body, 'client').pipe(
      tap(({ responseCode }) =>
        this.eventTrackingService.trackSuccessEvent(
          component,
          'success',
          eventType,
          endpoint,
          body,
          responseCode,
        ),
      ),
      catchError((failure: HttpErrorResponse) => {
        this.eventTrackingService.trackErrorEvent(component, 'error', eventType, endpoint, body, 0);
        return this.handleError(failure);
      }),
    );
  }
}
