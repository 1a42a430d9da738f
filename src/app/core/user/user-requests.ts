import type { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, defer, map, Observable, tap, throwError } from 'rxjs';
import type { Market } from '../constants/markets';
import { RESPONSE_CODE } from '../constants/response-code';
import { USER_EVENT_TYPE, UserEventType } from '../constants/user-event-type';
import type { CommunicationOption, CommunicationPreference } from '../records/communication-option';
import type { Invoice, InvoiceJob, InvoicePayment, Transaction } from '../records/invoice';
import type { Job, JobRequest, Provider } from '../records/job';
import type { LandingPageDetail } from '../records/landing-page-detail';
import type { Location } from '../records/location';
import type { OrgScope } from '../records/org-scope';
import type { PaymentMethod } from '../records/payment-method';
import { withPlainMarks } from '../records/same-car';
import type { UserCredits } from '../records/user-credits';
import type { Contact, ManagedAccount, UserData } from '../records/user-data';
import type { OrgContext } from '../records/user-role';
import type { Vehicle } from '../records/vehicle';
import type { ApiResponse, Reply } from '../requests/api-response';
import { BaseRequestService } from '../requests/base-request.service';
import { RequestFailure } from '../requests/http-failure';
import { promoCodeOutcome } from '../tracking/promo-code-outcome';
import { UtilitiesService } from '../utilities/utilities.service';
import { NewuserService } from './newuser.service';

// The bodies and replies of `UserRequests`, which has the backend's operations about users and what belongs to them.

interface NamedRecord {
  readonly id: number;
  readonly name: string;
}

interface VehicleModel extends NamedRecord {
  readonly subModels?: readonly NamedRecord[];
}

/** What became of one vehicle's request, if several were sent together. */
export interface BulkResult {
  readonly vehicleId?: number;
  readonly responseCode: number;
  readonly jobRequestStatus?: number;
}

/** An anonymous visitor's contact details, and where the visitor came from. */
export interface ProspectRequest {
  readonly firstName?: string;
  readonly lastName?: string;
  readonly email?: string;
  readonly phone?: string;
  readonly zip?: string;
  readonly [field: string]: unknown;
}

export interface NewUser {
  readonly user: object;
  readonly prospectId?: number;
  readonly password?: string;
  readonly [field: string]: unknown;
}

interface LoginChange {
  readonly username: string;
  readonly password: string;
}

/** A new employee. The person has been saved as a prospect before. */
interface NewEmployee<User> {
  readonly user: User;
  readonly prospectId: number;
}

/** Which jobs or job requests to search for. */
interface JobSearch extends OrgScope {
  readonly jobId?: number;
  readonly statuses?: readonly number[];
  readonly vehicleId?: number;
  readonly userId?: number;
  readonly masterUserId?: number;
  /** The position of the first result in the whole list, and the number of results. */
  readonly start?: number;
  readonly limit?: number;
}

/** Identifies one vehicle by its VIN, or by its plate and the state that issued it. */
type VehicleIdentifier = Pick<Vehicle, 'vin' | 'license' | 'state'>;

/** Makes an operation send VINs and plates in the form in which the backend saves them. */
function withVehicles<
  Body extends Vehicle | { readonly vehicles: readonly Vehicle[] },
  Others extends unknown[],
  Answer,
  Log extends object,
>(call: ((body: Body, ...others: Others) => Answer) & Log): typeof call {
  const asSaved = (body: Body) =>
    'vehicles' in body ? { ...body, vehicles: body.vehicles.map(withPlainMarks) } : withPlainMarks(body);
  const send = (body: Body, ...others: Others) => call(asSaved(body) as Body, ...others);
  return Object.assign(send, { ...call });
}

/**
 * Has one operation for each backend path about users, locations, vehicles, payments, invoices and job requests. It
 * declares what the path needs (credentials, event), so that screens never build requests.
 */
export abstract class UserRequests extends BaseRequestService {
  protected readonly utilitiesService = inject(UtilitiesService);
  private readonly newuserService = inject(NewuserService);

  /** The organisation, region and hub in which the selected role applies, or null if no role is selected. */
  abstract readonly selectedRoleOrgContext: OrgContext | null;

  // Accounts and contacts

  readonly checkAccountExists = this.judgedCall<{ email: string }, { userExists: boolean }>(
    '/user/checkaccountexists',
    USER_EVENT_TYPE.CHECK_ACCOUNT_EXISTS,
    'client',
  );
  readonly findUsers = this.judgedCall<OrgScope & { masterUserId?: number }, { users: readonly UserData[] }>(
    '/user/findusers',
    null,
  );
  readonly forgotPassword = this.judgedCall<{ email: string; source?: string }>(
    '/user/forgotpassword',
    USER_EVENT_TYPE.FORGOT_PASSWORD,
    'client',
  );
  readonly getMinions = this.judgedCallForRole<
    { masterUserId?: number; includeInactive?: boolean; basic?: boolean },
    { minions: readonly UserData[] }
  >('/user/getminions', USER_EVENT_TYPE.GET_MINIONS);
  readonly createMinion = this.judgedCall<NewEmployee<{ masterUserId: number }>, { userId: number }>(
    '/user/createminion',
    USER_EVENT_TYPE.CREATE_MINION,
  );
  readonly addSubAccount = this.judgedCall<NewEmployee<OrgScope>, { userId: number }>(
    '/user/addsubaccount',
    USER_EVENT_TYPE.ADD_SUB_ACCOUNT,
  );
  readonly getPartnerId = this.judgedCall<{ company: string }, { partnerId: number }>(
    '/user/getpartnerid',
    USER_EVENT_TYPE.GET_PARTNER_ID,
    'client',
  );
  readonly updateAdChannel = this.judgedCall<{ adChannel: string; prospectId: number }>(
    '/user/updateadchannel',
    USER_EVENT_TYPE.UPDATE_AD_CHANNEL,
  );
  readonly getLandingPageDetail = this.judgedCall<
    { url: string; type?: 'promo' } | { locationId: number; type: 'sharedLocation' },
    { landingPageDetail?: LandingPageDetail }
  >('/user/getlandingpagedetail', USER_EVENT_TYPE.GET_LANDING_PAGE_DETAILS, 'client');
  readonly setCommunicationPreferences = this.judgedCall<{
    userId: number;
    preferences: readonly CommunicationPreference[];
  }>('/user/setcommunicationpreferences', USER_EVENT_TYPE.UPDATE_COMMUNICATION_PREFERENCES);
  readonly assignJob = this.judgedCall<{ jobRequestId: number; providerId: number }>('/user/assignjob', null);

  readonly updateSidekick = this.directCall<UserData>('/user/updatesidekick');
  readonly disableUser = this.directCall<{ userId: number; banished?: boolean }>('/user/disableuser');
  readonly updateContact = this.directCall<Contact>('/user/updatecontact');
  readonly deleteContact = this.directCall<{ contactId: number }>('/user/deletecontact');
  readonly getAccounts = this.directCall<{ userId: number }, { accounts?: readonly ManagedAccount[] }>(
    '/user/getaccounts',
    'administrator',
  );
  /** Subscribes to a newsletter or programme. The reply for a known e-mail address is `UNEXPECTED_ERROR`. */
  readonly subscribe = this.directCall<{
    email?: string;
    userId?: string;
    ipAddress: string;
    program?: string;
    channel?: number;
    adWord?: string;
  }>('/user/subscribe', 'client', USER_EVENT_TYPE.NOTIFY_ME_WHEN_IN_ZIP);
  readonly unsubscribe = this.directCall<{ email: string }>(
    '/user/unsubscribe',
    'client',
    USER_EVENT_TYPE.UNSUBSCRIBE,
  );
  readonly nps = this.directCall<{ userId: number | null; jobId: string; recommend: string }>(
    '/user/usernps',
  );
  readonly feedback = this.directCall<{ refId: string; comment: string; topic: string }>('/user/feedback');

  newProspect(prospect: ProspectRequest, component: string) {
    return this.request<{ prospectId: number }>(
      '/user/newprospect',
      { ...prospect, ...this.visitorKeys() },
      component,
      USER_EVENT_TYPE.CREATE_PROSPECT,
      true,
    ).pipe(tap(({ prospectId }) => (this.eventTrackingService.prospectId = prospectId)));
  }

  addReferral(referral: object, component: string) {
    return this.request<{ externalReferralId: number }>(
      '/user/addreferral',
      { ...referral, ...this.visitorKeys() },
      component,
      USER_EVENT_TYPE.ADD_REFERRAL,
      true,
    );
  }

  /** Passes HTTP failures to the caller unchanged: a sign-up must not end on the login page. */
  readonly createUser = this.operation(
    '/user/createuser',
    USER_EVENT_TYPE.CREATE_ACCOUNT,
    (path) => (account: NewUser) =>
      this.post<{ userId?: number; user?: UserData; token?: string }>(path, account, 'client'),
  );

  readonly updateUser = this.operation(
    '/user/updateuser',
    USER_EVENT_TYPE.UPDATE_USER,
    (path) =>
      (user: UserData, store = true) =>
        defer(() => {
          if (store) this.utilitiesService.setRecord('userData', user);
          return this.direct<{ fetchDate?: string }>(path, user);
        }),
  );

  updateUserStatus(userId: number, statusCode: number, component: string) {
    const body = { userId, statusCode };
    return this.request('/user/updateuserstatus', body, component, USER_EVENT_TYPE.UPDATE_USER_STATUS);
  }

  getCommunicationOptions(component: string) {
    return this.request<{ options?: readonly CommunicationOption[] }>(
      '/user/getcommunicationoptions',
      {},
      component,
      USER_EVENT_TYPE.GET_COMMUNICATION_OPTIONS,
    );
  }

  getCommunicationPreferences(userId: number, component: string) {
    return this.request<{ preferences?: readonly CommunicationPreference[] }>(
      '/user/getcommunicationpreferences',
      { userId },
      component,
      USER_EVENT_TYPE.GET_COMMUNICATION_PREFERENCES,
    );
  }

  /** Changes the password, and signs in with the token of the reply. */
  readonly changePassword = this.resetLoginCall('/user/resetlogin');
  readonly changeProviderPassword = this.resetLoginCall('/provider/resetlogin');

  // Locations

  readonly newLocation = this.judgedCall<Location, { locationId: number; address?: Location }>(
    '/user/newlocation',
    USER_EVENT_TYPE.NEW_USER_ADD_LOCATION,
    'client',
  );
  readonly updateLocation = this.judgedCallForRole<Location>(
    '/user/updatelocation',
    USER_EVENT_TYPE.UPDATE_LOCATION,
  );
  readonly addSharedLocation = this.directCall<{ locationId: number }>('/user/addsharedlocation');
  readonly removeLocation = this.directCall<{ userId: number | null; locationId: number }>(
    '/user/removelocation',
  );
  readonly deprecatedValidateLocation = this.directCall<Location, { market?: string }>(
    '/user/validatelocation',
    'client',
  );

  /** Stores the market of an address in the service area on the device. */
  readonly validateLocation = this.operation(
    '/user/validatelocation',
    USER_EVENT_TYPE.VALIDATE_LOCATION,
    (path, eventType) => (location: Location, component: string) =>
      this.request<{ market?: string; state?: string }>(path, location, component, eventType, true).pipe(
        tap(({ responseCode, market }) => {
          if (responseCode === RESPONSE_CODE.SUCCESS && market)
            this.utilitiesService.setLocal('market', market);
        }),
      ),
  );

  readonly addLocation = this.operation(
    '/user/addlocation',
    USER_EVENT_TYPE.ADD_LOCATION,
    (path) => (location: Location) =>
      this.direct<{ locationId?: number; address?: Location }>(path, this.withRole(location)),
  );

  getAllLocations(component: string) {
    return this.request<{ locations: readonly Location[] }>(
      '/user/getlocations',
      this.withRole(this.ofUser()),
      component,
      USER_EVENT_TYPE.GET_LOCATION,
    );
  }

  // Vehicles

  readonly lookupVehicle = withVehicles(
    this.judgedCall<VehicleIdentifier, { vehicle?: Vehicle }>(
      '/user/lookupvehicle',
      USER_EVENT_TYPE.LOOKUP_VEHICLE,
      'client',
    ),
  );
  /** With a `socketEventIdentifier` the results are reported on the websocket, too. */
  readonly lookupVehicles = withVehicles(
    this.judgedCall<
      { vehicles: readonly VehicleIdentifier[]; socketEventIdentifier?: string },
      {
        vehicles: readonly Vehicle[];
        existingVehicles: readonly Vehicle[];
        existingFleetVehicles: readonly Vehicle[];
        failedLookupVehicles: readonly Vehicle[];
      }
    >('/user/lookupvehicles', USER_EVENT_TYPE.LOOKUP_VEHICLES),
  );
  readonly getVehicleMakes = this.judgedCall<Record<string, never>, { makes: readonly NamedRecord[] }>(
    '/user/getvehiclemakes',
    USER_EVENT_TYPE.GET_VEHICLE_MAKES,
    'client',
  );
  readonly newVehicle = withVehicles(
    this.judgedCall<Vehicle, { vehicle: Vehicle }>('/user/newvehicle', USER_EVENT_TYPE.NEW_VEHICLE, 'client'),
  );
  readonly addVehicle = withVehicles(
    this.judgedCall<Vehicle, { vehicle: Vehicle; vehicleId: number }>(
      '/user/addvehicle',
      USER_EVENT_TYPE.ADD_VEHICLE,
    ),
  );
  readonly addVehicles = withVehicles(
    this.judgedCall<
      { vehicles: readonly Vehicle[] },
      { vehicles?: readonly Vehicle[]; failedVehicles?: readonly Vehicle[] }
    >('/user/addvehicles', USER_EVENT_TYPE.ADD_VEHICLES),
  );
  /** `fetchDate` is the record's new `updateDate`. */
  readonly updateVehicle = withVehicles(
    this.judgedCall<Vehicle, { fetchDate?: string; failedVehicles?: readonly Vehicle[] }>(
      '/user/updatevehicle',
      USER_EVENT_TYPE.UPDATE_VEHICLE,
    ),
  );
  readonly updateVehicleStatus = withVehicles(
    this.judgedCall<Vehicle>('/user/updatevehiclestatus', USER_EVENT_TYPE.UPDATE_VEHICLE_STATUS),
  );
  /** Moves vehicles to another user, or to a hub of the organisation. */
  readonly transferVehicle = this.judgedCall<OrgScope & { userId?: number; vehicleIds: readonly number[] }>(
    '/user/transfervehicles',
    USER_EVENT_TYPE.TRANSFER_VEHICLES,
  );
  readonly getVehicleModels = this.directCall<
    { year: number | string; makeId: number },
    { models?: readonly VehicleModel[] }
  >('/user/getvehiclemodels', 'client', USER_EVENT_TYPE.LOOKUP_VEHICLE_MODELS);
  readonly getVehicleEngines = this.directCall<
    { year: number | string; makeId: number; modelId: number; subModelId: number },
    { engines?: readonly NamedRecord[] }
  >('/user/getvehicleengines', 'client', USER_EVENT_TYPE.LOOKUP_VEHICLE_ENGINES);
  readonly importVehicles = withVehicles(
    this.directCall<{ userId?: number; vehicles: readonly Vehicle[] }, { vehicles?: readonly Vehicle[] }>(
      '/user/importvehicles',
    ),
  );
  readonly removeVehicle = this.directCall<{ vehicleId: number }>('/user/removevehicle');
  readonly fetchVehicle = this.directCall<{ vehicleId: number }, { vehicle?: Vehicle }>('/user/fetchvehicle');

  /** Sends the body unchanged. Without a body, it asks for the user's own vehicles. */
  readonly getVehicles = this.operation(
    '/user/getvehicles',
    USER_EVENT_TYPE.GET_VEHICLES,
    (path, eventType) => (component: string, body?: OrgScope & { userId?: number }) =>
      this.request<{ vehicles: readonly Vehicle[] }>(
        path,
        body ?? this.withRole(this.ofUser()),
        component,
        eventType,
      ),
  );

  // Payments and invoices

  readonly addPaymentMethod = this.judgedCallForRole<
    { userId?: number | null; nonce: string; description: string; cardholder: string; preferred?: boolean },
    { paymentMethod?: PaymentMethod; paymentMethodId?: number }
  >('/transaction/addpaymentmethod', USER_EVENT_TYPE.CREATE_PAYMENT_METHOD);
  readonly updatePaymentMethod = this.judgedCallForRole<Partial<PaymentMethod>>(
    '/transaction/updatepaymentmethod',
    USER_EVENT_TYPE.UPDATE_PAYMENT_METHOD,
  );
  readonly verifyPaymentMethod = this.judgedCall(
    '/transaction/verifypaymentmethod',
    USER_EVENT_TYPE.VERIFY_PAYMENT_METHOD,
  );
  readonly viewTransactions = this.judgedCall<
    { jobId: number; userId: number },
    { transactions: readonly Transaction[] }
  >('/transaction/viewtransactions', USER_EVENT_TYPE.VIEW_TRANSACTIONS);
  readonly applyPayment = this.judgedCall<{ payments: readonly InvoicePayment[] }>(
    '/transaction/applypayment',
    USER_EVENT_TYPE.APPLY_PAYMENT,
  );
  readonly getInvoices = this.judgedCallForRole<
    { userId: number; startDate: string; endDate: string },
    { invoices?: readonly Invoice[]; balance?: number }
  >('/transaction/getinvoices', USER_EVENT_TYPE.FLEET_GET_INVOICES);
  readonly getInvoiceData = this.judgedCall<
    { invoiceId: number; retrievePDF: false },
    { invoiceData: { readonly jobs: readonly InvoiceJob[] } }
  >('/transaction/getinvoice', USER_EVENT_TYPE.FLEET_GET_INVOICES);
  /** Answers the payment gateway's client token, for a user's card or a visitor's. */
  readonly getClientToken = this.directCall<{ userId?: number | null }, { token?: string }>(
    '/transaction/getclienttoken',
    'client',
    USER_EVENT_TYPE.CREATE_PAYMENT_METHOD,
  );

  getPaymentMethods(component: string) {
    return this.getPaymentMethodsForUser(this.authService.getUserIdFromToken(), component);
  }

  readonly getPaymentMethodsForUser = this.operation(
    '/transaction/getpaymentmethods',
    USER_EVENT_TYPE.GET_PAYMENT_METHODS,
    (path, eventType) => (userId: number | null, component: string) =>
      this.request<{ paymentMethods: readonly PaymentMethod[] }>(
        path,
        this.withRole({ userId }),
        component,
        eventType,
      ),
  );

  removePaymentMethod(paymentMethodId: number, component: string) {
    return this.request(
      '/transaction/removepaymentmethod',
      { paymentMethodId },
      component,
      USER_EVENT_TYPE.REMOVE_PAYMENT_METHOD,
    );
  }

  /** Saves a code for a visitor, whom the backend knows by the device's persistent key. */
  readonly savePromoCode = this.operation(
    '/transaction/savepromocode',
    USER_EVENT_TYPE.SAVE_PROMO_CODE,
    (path) =>
      (body: { token: string; promoCode: string }, component = '') =>
        this.promoCode(path, body, component, true).pipe(
          // The codes of this device are added to the account of the next user who signs in on it.
          tap(() => this.newuserService.addDeviceCode(body.promoCode)),
        ),
  );
  readonly applyPromoCode = this.operation(
    '/transaction/applypromocode',
    USER_EVENT_TYPE.SAVE_PROMO_CODE,
    (path) =>
      (body: { userId: number | string; promoCode: string }, component = '') =>
        this.promoCode(path, body, component, false),
  );

  readonly getAllTransactions = this.operation(
    '/transaction/viewtransactions',
    null,
    (path) => () => this.direct<{ transactions?: readonly Transaction[] }>(path, this.ofUser()),
  );

  getCredits() {
    return this.direct<UserCredits>('/transaction/getusercredits', this.ofUser());
  }

  readonly getInvoice = this.operation(
    '/transaction/getinvoice',
    USER_EVENT_TYPE.FLEET_GET_INVOICE,
    (path) => (body: { invoiceId: number | string }) => this.pdf(path, body),
  );

  // Jobs and job requests

  readonly getJobNotes = this.directCall('/job/getjobnotes');
  readonly getProvider = this.directCall('/provider/getprovider', 'client');
  readonly getProviderRatings = this.directCall('/provider/getproviderratings', 'client');
  readonly sendApplication = this.directCall('/provider/providerapplication', 'client');

  getMarketData(
    body: { market: string },
    component: string,
  ): Observable<Reply<{ market?: Partial<Market> }>> {
    return this.request('/job/getmarket', body, component, USER_EVENT_TYPE.GET_MARKET);
  }

  createJobRequest(jobRequest: object, component = '') {
    return this.request<{ jobRequestId: number }>(
      '/job/addjobrequest',
      jobRequest,
      component,
      USER_EVENT_TYPE.CREATE_JOB_REQUEST,
    );
  }

  createJobRequests(jobRequests: readonly object[], linkJobRequests: boolean, component: string) {
    const body = { jobRequests, linkJobRequests };
    return this.request<{ addJobRequestResults?: readonly BulkResult[] }>(
      '/job/addjobrequests',
      body,
      component,
      USER_EVENT_TYPE.CREATE_JOB_REQUESTS,
    );
  }

  readonly getAllJobs = this.judgedCallForRole<
    JobSearch,
    { jobs?: readonly Job[]; providers?: readonly Provider[] }
  >('/job/findjobs', USER_EVENT_TYPE.GET_ALL_JOBS);

  readonly findJobRequests = this.operation(
    '/job/findjobrequests',
    USER_EVENT_TYPE.FIND_JOB_REQUESTS,
    (path, eventType) =>
      (search: JobSearch, component = '') =>
        this.request<{ jobRequests?: readonly JobRequest[] }>(
          path,
          this.withRole({ ...search, ...this.ofUser() }),
          component,
          eventType,
        ),
  );

  /** For this operation, a partial success is a failure, too. */
  findJobRequestsByUserId(search: JobSearch) {
    return this.direct<{ jobRequests?: readonly JobRequest[] }>(
      '/job/findjobrequests',
      this.withRole(search),
    ).pipe(
      map((reply) => {
        if (reply.responseCode !== RESPONSE_CODE.SUCCESS) throw reply;
        return reply;
      }),
    );
  }

  // Checks: every reply is an answer, whatever its code

  fxServiceableZip(body: { zip: string }, component: string) {
    return this.passThroughNonSuccess(
      '/user/fxserviceablezip',
      body,
      USER_EVENT_TYPE.CHECK_FX_ZIP,
      component,
    );
  }

  qbServiceableLocation(body: { zip: string }, component: string) {
    return this.passThroughNonSuccess(
      '/user/qbserviceablelocation',
      body,
      USER_EVENT_TYPE.CHECK_QB_ZIP,
      component,
    );
  }

  /** The signed-in user's id, in the form that most requests need. */
  protected ofUser(): { readonly userId: number | null } {
    return { userId: this.authService.getUserIdFromToken() };
  }

  /** Adds the selected role's organisation, region and hub. They replace any that the caller has set. */
  protected withRole<T extends object>(body: T): T {
    if (!this.selectedRoleOrgContext) return body;
    const { organizationId, regionId, hubId } = this.selectedRoleOrgContext;
    return { ...body, organizationId, regionId, hubId };
  }

  private judgedCallForRole<Body extends object, Fields = object>(path: string, eventType: UserEventType) {
    const call = (body: Body, component = '') =>
      this.request<Fields>(path, this.withRole(body), component, eventType);
    return Object.assign(call, { path, eventType });
  }

  private resetLoginCall(path: string) {
    const call = (login: LoginChange) =>
      this.direct<{ token?: string }>(path, login).pipe(
        tap(({ responseCode, token }) => {
          if (responseCode === RESPONSE_CODE.SUCCESS && token) this.authService.updateLogin(token);
        }),
      );
    return Object.assign(call, { path });
  }

  private visitorKeys() {
    const { persistentKey, sessionKey } = this.eventTrackingService;
    return { persistentKey, sessionKey };
  }

  private promoCode(path: string, body: object, component: string, basicAuth: boolean) {
    const eventType = USER_EVENT_TYPE.SAVE_PROMO_CODE;
    return this.request(path, body, component, eventType, basicAuth).pipe(
      catchError((refusal: ApiResponse | RequestFailure) => {
        const code = refusal instanceof RequestFailure ? 0 : refusal.responseCode;
        const label = promoCodeOutcome(code);
        if (label !== 'error')
          this.eventTrackingService.trackErrorEvent(component, label, { path, eventType }, body, code);
        return throwError(() => refusal);
      }),
    );
  }

  private passThroughNonSuccess(path: string, body: object, eventType: UserEventType, component: string) {
    const asked = { path: this.authService.getBackendUrl(path), eventType };
    return this.post(path, body, 'client').pipe(
      tap(({ responseCode }) =>
        this.eventTrackingService.trackSuccessEvent(component, 'success', asked, body, responseCode),
      ),
      catchError((failure: HttpErrorResponse) => {
        this.eventTrackingService.trackErrorEvent(component, 'error', asked, body, 0);
        return this.handleError(failure);
      }),
    );
  }
}
