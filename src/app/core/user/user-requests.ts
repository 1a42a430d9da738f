/*
 * Turns typed calls into backend requests about accounts, locations, vehicles, payments and jobs,
 * and handles the few replies that change local state. Most members are fields, built once during
 * construction by `judgedCall`, `directCall` or `operation`; the others are methods that call
 * `request`, `direct` or `post` when they run. An optional `prepare` step completes the body with
 * the role's organisation, the visitor's keys or plainly written vehicle marks. An optional
 * `onReply` step keeps a token, market, prospect id or promo code. Field initialisers run from top
 * to bottom, so the preparing fields must stay above the operations that read them.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, tap } from 'rxjs';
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
import { isDone } from '../requests/reply-of';
import { promoCodeOutcome } from '../tracking/promo-code-outcome';
import type { LoggedRequest } from '../tracking/user-event';
import { UtilitiesService } from '../utilities/utilities.service';
import { NewuserService } from './newuser.service';

// The bodies and replies of `UserRequests`, which has the backend's operations about users and what belongs to them.

interface NamedRecord {
  readonly id: number;
  readonly name: string;
}

/**
 * An entry in the reply of `getVehicleModels`. `subModels` may be missing, so a caller that needs
 * a `subModelId` for `getVehicleEngines` has to allow for a model that lists none.
 */
interface VehicleModel extends NamedRecord {
  readonly subModels?: readonly NamedRecord[];
}

/** What became of one vehicle's request, if several were sent together. */
export interface BulkResult {
  readonly vehicleId?: number;
  /**
   * The code of this one entry, separate from the `responseCode` of the whole reply. A caller of
   * `createJobRequests` has to look at both to learn whether a certain vehicle's request was
   * accepted.
   */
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
  /**
   * Accepts further fields of any name and type. The visitor's keys needn't be among them, because
   * `newProspect` adds them to the body and replaces values of the same name.
   */
  readonly [field: string]: unknown;
}

/**
 * The body of `createUser`. Only `user` is required, and because of the index signature a misspelt
 * optional field such as `prospectID` still compiles, as an additional field.
 */
export interface NewUser {
  readonly user: object;
  readonly prospectId?: number;
  readonly password?: string;
  readonly [field: string]: unknown;
}

/**
 * The body for both `resetlogin` paths, the user's and the provider's. Their replies may contain a
 * new token, which `signInAgain` takes over.
 */
interface LoginChange {
  readonly username: string;
  readonly password: string;
}

/** A new employee. The person has been saved as a prospect before. */
interface NewEmployee<User> {
  /**
   * The type parameter says what ties the employee to the employer: `createMinion` demands a
   * `masterUserId` here, `addSubAccount` takes an organisation scope.
   */
  readonly user: User;
  readonly prospectId: number;
}

/** Which jobs or job requests to search for. */
interface JobSearch extends OrgScope {
  /**
   * The inherited organisation, region and hub count only while no role is selected, because the
   * three searches that take this type all pass it through `withRole`.
   */
  readonly jobId?: number;
  readonly statuses?: readonly number[];
  readonly vehicleId?: number;
  /**
   * `getAllJobs` and `findJobRequestsByUserId` send this value as given. `findJobRequests`
   * overwrites it with the id of the signed-in user.
   */
  readonly userId?: number;
  readonly masterUserId?: number;
  /** The position of the first result in the whole list, and the number of results. */
  readonly start?: number;
  readonly limit?: number;
}

/** Identifies one vehicle by its VIN, or by its plate and the state that issued it. */
type VehicleIdentifier = Pick<Vehicle, 'vin' | 'license' | 'state'>;

/** Writes all VINs and plates as the backend saves them. */
const withPlainMarksInAll = <Body extends { readonly vehicles: readonly Vehicle[] }>(body: Body): Body => ({
  ...body,
  vehicles: body.vehicles.map(withPlainMarks),
});

/**
 * Has one operation for each backend path about users, locations, vehicles, payments, invoices and job requests. It
 * declares what the path needs (credentials, event), so that screens never build requests.
 */
export abstract class UserRequests extends BaseRequestService {
  protected readonly utilitiesService = inject(UtilitiesService);
  private readonly newuserService = inject(NewuserService);

  /** The organisation, region and hub in which the selected role applies, or null if no role is selected. */
  abstract readonly selectedRoleOrgContext: OrgContext | null;

  /** Adds the selected role's organisation, region and hub. They replace any that the caller has set. */
  protected readonly withRole = <Body extends object>(body: Body): Body => {
    // The context is read on each call, so a change of role affects the next request without
    // rebuilding the operations. With no role selected the same object comes back, and a scope set
    // by the caller stays in it.
    if (!this.selectedRoleOrgContext) return body;
    // Copies just these three fields, not the context's own `id`. The spread comes first so that
    // the role wins: `{ hubId: 99, statuses: [1] }` with organisation 5, region 3 and hub 0
    // becomes `{ hubId: 0, statuses: [1], organizationId: 5, regionId: 3 }`.
    const { organizationId, regionId, hubId } = this.selectedRoleOrgContext;
    return { ...body, organizationId, regionId, hubId };
  };

  /**
   * Adds the keys by which a visitor without an account is recognised. They are read when a body
   * is prepared, not when the class is constructed. As an arrow function it keeps `this` when it
   * is handed over as `prepare`, and so does `withRole`.
   */
  private readonly withVisitorKeys = (body: object) => {
    const { persistentKey, sessionKey } = this.eventTrackingService;
    return { ...body, persistentKey, sessionKey };
  };

  // Accounts and contacts

  readonly checkAccountExists = this.judgedCall<{ email: string }, { userExists: boolean }>(
    '/user/checkaccountexists',
    { event: USER_EVENT_TYPE.CHECK_ACCOUNT_EXISTS, credentials: 'client' },
  );
  /**
   * Has no `prepare`, so the scope of the search is the caller's own, even while a role is
   * selected.
   */
  readonly findUsers = this.judgedCall<OrgScope & { masterUserId?: number }, { users: readonly UserData[] }>(
    '/user/findusers',
  );
  readonly forgotPassword = this.judgedCall<{ email: string; source?: string }>('/user/forgotpassword', {
    event: USER_EVENT_TYPE.FORGOT_PASSWORD,
    credentials: 'client',
  });
  /**
   * `withRole` limits the list to the selected role's organisation, region and hub, whatever scope
   * the body already names.
   */
  readonly getMinions = this.judgedCall<
    { masterUserId?: number; includeInactive?: boolean; basic?: boolean },
    { minions: readonly UserData[] }
  >('/user/getminions', { event: USER_EVENT_TYPE.GET_MINIONS, prepare: this.withRole });
  /**
   * `prospectId` is required beside `user`, so `newProspect` has to succeed first and supply it.
   * `addSubAccount` has the same precondition.
   */
  readonly createMinion = this.judgedCall<NewEmployee<{ masterUserId: number }>, { userId: number }>(
    '/user/createminion',
    { event: USER_EVENT_TYPE.CREATE_MINION },
  );
  readonly addSubAccount = this.judgedCall<NewEmployee<OrgScope>, { userId: number }>('/user/addsubaccount', {
    event: USER_EVENT_TYPE.ADD_SUB_ACCOUNT,
  });
  readonly getPartnerId = this.judgedCall<{ company: string }, { partnerId: number }>('/user/getpartnerid', {
    event: USER_EVENT_TYPE.GET_PARTNER_ID,
    credentials: 'client',
  });
  readonly updateAdChannel = this.judgedCall<{ adChannel: string; prospectId: number }>(
    '/user/updateadchannel',
    { event: USER_EVENT_TYPE.UPDATE_AD_CHANNEL },
  );
  /**
   * The body takes one of two forms: a page is found by its `url`, or a shared location by its
   * `locationId`, and then `type` is mandatory. `landingPageDetail` is optional in the reply, so a
   * caller must be ready for an answer without a page.
   */
  readonly getLandingPageDetail = this.judgedCall<
    { url: string; type?: 'promo' } | { locationId: number; type: 'sharedLocation' },
    { landingPageDetail?: LandingPageDetail }
  >('/user/getlandingpagedetail', { event: USER_EVENT_TYPE.GET_LANDING_PAGE_DETAILS, credentials: 'client' });
  readonly setCommunicationPreferences = this.judgedCall<{
    userId: number;
    preferences: readonly CommunicationPreference[];
  }>('/user/setcommunicationpreferences', { event: USER_EVENT_TYPE.UPDATE_COMMUNICATION_PREFERENCES });
  readonly assignJob = this.judgedCall<{ jobRequestId: number; providerId: number }>('/user/assignjob');

  /**
   * This operation and the next three name no event and no special credentials, so the defaults of
   * `directCall` apply to them.
   */
  readonly updateSidekick = this.directCall<UserData>('/user/updatesidekick');
  readonly disableUser = this.directCall<{ userId: number; banished?: boolean }>('/user/disableuser');
  readonly updateContact = this.directCall<Contact>('/user/updatecontact');
  readonly deleteContact = this.directCall<{ contactId: number }>('/user/deletecontact');
  /**
   * Asks with the administrator's credentials instead of the open account's, since an
   * administrator can have somebody else's account open while the list is needed.
   */
  readonly getAccounts = this.directCall<{ userId: number }, { accounts?: readonly ManagedAccount[] }>(
    '/user/getaccounts',
    { credentials: 'administrator' },
  );
  /** Subscribes to a newsletter or programme. The reply for a known e-mail address is `UNEXPECTED_ERROR`. */
  readonly subscribe = this.directCall<{
    email?: string;
    userId?: string;
    ipAddress: string;
    program?: string;
    channel?: number;
    adWord?: string;
  }>('/user/subscribe', { event: USER_EVENT_TYPE.NOTIFY_ME_WHEN_IN_ZIP, credentials: 'client' });
  readonly unsubscribe = this.directCall<{ email: string }>('/user/unsubscribe', {
    event: USER_EVENT_TYPE.UNSUBSCRIBE,
    credentials: 'client',
  });
  /**
   * `userId` may be null, so a rating can be sent when no user id is known. `jobId` and
   * `recommend` are strings here, although job ids are numbers in other bodies.
   */
  readonly nps = this.directCall<{ userId: number | null; jobId: string; recommend: string }>(
    '/user/usernps',
  );
  readonly feedback = this.directCall<{ refId: string; comment: string; topic: string }>('/user/feedback');

  readonly newProspect = this.judgedCall<ProspectRequest, { prospectId: number }>('/user/newprospect', {
    event: USER_EVENT_TYPE.CREATE_PROSPECT,
    credentials: 'client',
    prepare: this.withVisitorKeys,
    // Keeps the new id in the tracking service, where it is available to later events. A reply
    // that `isDone` rejects leaves the previous id in place, so a failed attempt doesn't erase a
    // known prospect.
    onReply: (reply) => {
      if (isDone(reply)) this.eventTrackingService.prospectId = reply.prospectId;
    },
  });
  readonly addReferral = this.judgedCall<object, { externalReferralId: number }>('/user/addreferral', {
    event: USER_EVENT_TYPE.ADD_REFERRAL,
    credentials: 'client',
    prepare: this.withVisitorKeys,
  });

  /** Passes HTTP failures to the caller unchanged: a sign-up must not end on the login page. */
  readonly createUser = this.operation(
    '/user/createuser',
    USER_EVENT_TYPE.CREATE_ACCOUNT,
    (path) => (account: NewUser) =>
      this.post<{ userId?: number; user?: UserData; token?: string }>(path, account, 'client'),
  );

  /**
   * Unlike the operations made by `directCall`, this one takes a second argument. `store` defaults
   * to true; pass false if the record on the device must not change, for instance because it
   * belongs to another user than the one being edited.
   */
  readonly updateUser = this.operation(
    '/user/updateuser',
    USER_EVENT_TYPE.UPDATE_USER,
    (path) =>
      (user: UserData, store = true) => {
        // Runs as soon as the operation is called, before the request is made, so the stored
        // record doesn't wait for the reply or depend on its code.
        if (store) this.utilitiesService.setRecord('userData', user);
        return this.direct<{ fetchDate?: string }>(path, user);
      },
  );

  updateUserStatus(userId: number, statusCode: number, component: string) {
    const body = { userId, statusCode };
    return this.request('/user/updateuserstatus', body, component, USER_EVENT_TYPE.UPDATE_USER_STATUS);
  }

  /**
   * The body is empty because the options are asked for in general. `getCommunicationPreferences`
   * asks for what one user has chosen among them.
   */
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

  /**
   * `signInAgain` is called inside an arrow function because it is a method and would lose `this`
   * if it were passed by itself.
   */
  readonly changePassword = this.directCall<LoginChange, { token?: string }>('/user/resetlogin', {
    onReply: (reply) => this.signInAgain(reply),
  });
  /**
   * Differs from `changePassword` only in the path. The reply is treated in the same way, so a
   * provider's session continues with the new token, too.
   */
  readonly changeProviderPassword = this.directCall<LoginChange, { token?: string }>('/provider/resetlogin', {
    onReply: (reply) => this.signInAgain(reply),
  });

  // Locations

  readonly newLocation = this.judgedCall<Location, { locationId: number; address?: Location }>(
    '/user/newlocation',
    { event: USER_EVENT_TYPE.NEW_USER_ADD_LOCATION, credentials: 'client' },
  );
  /**
   * `withRole` overwrites an organisation, region or hub in the address record, so with a role
   * selected the location is saved in that role's scope.
   */
  readonly updateLocation = this.judgedCall<Location>('/user/updatelocation', {
    event: USER_EVENT_TYPE.UPDATE_LOCATION,
    prepare: this.withRole,
  });
  readonly addSharedLocation = this.directCall<{ locationId: number }>('/user/addsharedlocation');
  readonly removeLocation = this.directCall<{ userId: number | null; locationId: number }>(
    '/user/removelocation',
  );
  /**
   * Asks the same path as `validateLocation`, but names no event and leaves the stored market
   * alone. Use it where checking an address must not change the market on the device.
   */
  readonly deprecatedValidateLocation = this.directCall<Location, { market?: string }>(
    '/user/validatelocation',
    { credentials: 'client' },
  );

  /** Stores the market of an address in the service area on the device. */
  readonly validateLocation = this.judgedCall<Location, { market?: string; state?: string }>(
    '/user/validatelocation',
    {
      event: USER_EVENT_TYPE.VALIDATE_LOCATION,
      credentials: 'client',
      onReply: ({ responseCode, market }) => {
        // Both conditions are needed: `market` is optional even in a successful reply. In all
        // other cases the market stored earlier remains.
        if (responseCode === RESPONSE_CODE.SUCCESS && market)
          this.utilitiesService.setLocal('market', market);
      },
    },
  );

  /**
   * Works in the scope of the selected role, whereas `newLocation` uses the client's credentials
   * and leaves the body as it is. `locationId` may be missing from this reply.
   */
  readonly addLocation = this.directCall<Location, { locationId?: number; address?: Location }>(
    '/user/addlocation',
    { event: USER_EVENT_TYPE.ADD_LOCATION, prepare: this.withRole },
  );

  /**
   * Takes no body from the caller: the user comes from the token and the scope from the selected
   * role. To list another user's locations, a different operation is needed.
   */
  getAllLocations(component: string) {
    return this.request<{ locations: readonly Location[] }>(
      '/user/getlocations',
      this.withRole(this.ofUser()),
      component,
      USER_EVENT_TYPE.GET_LOCATION,
    );
  }

  // Vehicles

  readonly lookupVehicle = this.judgedCall<VehicleIdentifier, { vehicle?: Vehicle }>('/user/lookupvehicle', {
    event: USER_EVENT_TYPE.LOOKUP_VEHICLE,
    credentials: 'client',
    prepare: withPlainMarks,
  });
  /** With a `socketEventIdentifier` the results are reported on the websocket, too. */
  readonly lookupVehicles = this.judgedCall<
    { vehicles: readonly VehicleIdentifier[]; socketEventIdentifier?: string },
    {
      vehicles: readonly Vehicle[];
      existingVehicles: readonly Vehicle[];
      existingFleetVehicles: readonly Vehicle[];
      failedLookupVehicles: readonly Vehicle[];
    }
  >('/user/lookupvehicles', { event: USER_EVENT_TYPE.LOOKUP_VEHICLES, prepare: withPlainMarksInAll });
  /**
   * `Record<string, never>` permits only an empty object as the body, so the compiler rejects a
   * filter that the path isn't declared to take.
   */
  readonly getVehicleMakes = this.judgedCall<Record<string, never>, { makes: readonly NamedRecord[] }>(
    '/user/getvehiclemakes',
    { event: USER_EVENT_TYPE.GET_VEHICLE_MAKES, credentials: 'client' },
  );
  /**
   * Uses the client's credentials, so it doesn't need a signed-in user. `addVehicle` uses the
   * default credentials and also returns the `vehicleId`.
   */
  readonly newVehicle = this.judgedCall<Vehicle, { vehicle: Vehicle }>('/user/newvehicle', {
    event: USER_EVENT_TYPE.NEW_VEHICLE,
    credentials: 'client',
    prepare: withPlainMarks,
  });
  readonly addVehicle = this.judgedCall<Vehicle, { vehicle: Vehicle; vehicleId: number }>(
    '/user/addvehicle',
    {
      event: USER_EVENT_TYPE.ADD_VEHICLE,
      prepare: withPlainMarks,
    },
  );
  /**
   * Part of a batch may fail: `failedVehicles` can stand beside `vehicles` in one reply. Both are
   * optional, so a caller has to treat a missing list as empty.
   */
  readonly addVehicles = this.judgedCall<
    { vehicles: readonly Vehicle[] },
    { vehicles?: readonly Vehicle[]; failedVehicles?: readonly Vehicle[] }
  >('/user/addvehicles', { event: USER_EVENT_TYPE.ADD_VEHICLES, prepare: withPlainMarksInAll });
  /** `fetchDate` is the record's new `updateDate`. */
  readonly updateVehicle = this.judgedCall<
    Vehicle,
    { fetchDate?: string; failedVehicles?: readonly Vehicle[] }
  >('/user/updatevehicle', { event: USER_EVENT_TYPE.UPDATE_VEHICLE, prepare: withPlainMarks });
  /**
   * Takes the whole vehicle, not just an id and a status, so its VIN and plate must be written
   * plainly here as well.
   */
  readonly updateVehicleStatus = this.judgedCall<Vehicle>('/user/updatevehiclestatus', {
    event: USER_EVENT_TYPE.UPDATE_VEHICLE_STATUS,
    prepare: withPlainMarks,
  });
  /** Moves vehicles to another user, or to a hub of the organisation. */
  readonly transferVehicle = this.judgedCall<OrgScope & { userId?: number; vehicleIds: readonly number[] }>(
    '/user/transfervehicles',
    { event: USER_EVENT_TYPE.TRANSFER_VEHICLES },
  );
  /**
   * The second step in choosing a vehicle: `getVehicleMakes` gives the `makeId`, this gives the
   * model and its submodels for a year, and `getVehicleEngines` then needs all four values.
   */
  readonly getVehicleModels = this.directCall<
    { year: number | string; makeId: number },
    { models?: readonly VehicleModel[] }
  >('/user/getvehiclemodels', { event: USER_EVENT_TYPE.LOOKUP_VEHICLE_MODELS, credentials: 'client' });
  readonly getVehicleEngines = this.directCall<
    { year: number | string; makeId: number; modelId: number; subModelId: number },
    { engines?: readonly NamedRecord[] }
  >('/user/getvehicleengines', { event: USER_EVENT_TYPE.LOOKUP_VEHICLE_ENGINES, credentials: 'client' });
  /**
   * Has the batch form of `addVehicles` but takes an optional `userId`, so the vehicles can be
   * imported for somebody other than the signed-in user.
   */
  readonly importVehicles = this.directCall<
    { userId?: number; vehicles: readonly Vehicle[] },
    { vehicles?: readonly Vehicle[] }
  >('/user/importvehicles', { prepare: withPlainMarksInAll });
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

  readonly addPaymentMethod = this.judgedCall<
    { userId?: number | null; nonce: string; description: string; cardholder: string; preferred?: boolean },
    { paymentMethod?: PaymentMethod; paymentMethodId?: number }
  >('/transaction/addpaymentmethod', {
    event: USER_EVENT_TYPE.CREATE_PAYMENT_METHOD,
    prepare: this.withRole,
  });
  readonly updatePaymentMethod = this.judgedCall<Partial<PaymentMethod>>('/transaction/updatepaymentmethod', {
    event: USER_EVENT_TYPE.UPDATE_PAYMENT_METHOD,
    prepare: this.withRole,
  });
  readonly verifyPaymentMethod = this.judgedCall('/transaction/verifypaymentmethod', {
    event: USER_EVENT_TYPE.VERIFY_PAYMENT_METHOD,
  });
  /**
   * Needs a job and a user. `getAllTransactions` asks the same path with the user alone, to get
   * the transactions of all jobs.
   */
  readonly viewTransactions = this.judgedCall<
    { jobId: number; userId: number },
    { transactions: readonly Transaction[] }
  >('/transaction/viewtransactions', { event: USER_EVENT_TYPE.VIEW_TRANSACTIONS });
  readonly applyPayment = this.judgedCall<{ payments: readonly InvoicePayment[] }>(
    '/transaction/applypayment',
    { event: USER_EVENT_TYPE.APPLY_PAYMENT },
  );
  /**
   * The selected role replaces the caller's scope, but `userId` is sent as given, since `withRole`
   * touches only organisation, region and hub.
   */
  readonly getInvoices = this.judgedCall<
    { userId: number; startDate: string; endDate: string },
    { invoices?: readonly Invoice[]; balance?: number }
  >('/transaction/getinvoices', { event: USER_EVENT_TYPE.FLEET_GET_INVOICES, prepare: this.withRole });
  /**
   * The literal type `false` obliges each caller to send the flag, because the same path also
   * delivers the PDF file for `getInvoice`. Without the flag, the reply couldn't be relied on to
   * be the JSON data declared here.
   */
  readonly getInvoiceData = this.judgedCall<
    { invoiceId: number; retrievePDF: false },
    { invoiceData: { readonly jobs: readonly InvoiceJob[] } }
  >('/transaction/getinvoice', { event: USER_EVENT_TYPE.FLEET_GET_INVOICES });
  /** Returns the payment gateway's client token, for a user's card or a visitor's. */
  readonly getClientToken = this.directCall<{ userId?: number | null }, { token?: string }>(
    '/transaction/getclienttoken',
    { event: USER_EVENT_TYPE.CREATE_PAYMENT_METHOD, credentials: 'client' },
  );

  /**
   * Shorthand for the signed-in user. The id may be null if the token supplies none, and it is
   * then passed on as null.
   */
  getPaymentMethods(component: string) {
    return this.getPaymentMethodsForUser(this.authService.getUserIdFromToken(), component);
  }

  /**
   * Puts the role's scope beside the given user id. For `userId` 3 and a role with organisation 5,
   * region 3 and hub 0, the body contains all four values.
   */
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
  readonly savePromoCode = this.judgedCall<{ token: string; promoCode: string }>(
    '/transaction/savepromocode',
    {
      event: USER_EVENT_TYPE.SAVE_PROMO_CODE,
      credentials: 'client',
      // `this.savePromoCode` can be read here although the field is still being initialised,
      // because the callback runs only after a reply, when construction is long over.
      onReply: (reply, body, component) => {
        this.trackPromoCode(this.savePromoCode, reply, body, component);
        // The codes of this device are added to the account of the next user who signs in on it.
        if (isDone(reply)) this.newuserService.addDeviceCode(body.promoCode);
      },
    },
  );
  /**
   * The body names the account, so the code isn't put on the device's list as `savePromoCode`
   * does. Refusals of both are recorded in the same way and under the same event type.
   */
  readonly applyPromoCode = this.judgedCall<{ userId: number | string; promoCode: string }>(
    '/transaction/applypromocode',
    {
      event: USER_EVENT_TYPE.SAVE_PROMO_CODE,
      onReply: (reply, body, component) => this.trackPromoCode(this.applyPromoCode, reply, body, component),
    },
  );

  /**
   * Passes null as its event type and takes no arguments. The path is that of `viewTransactions`,
   * here with only the user's id.
   */
  readonly getAllTransactions = this.operation(
    '/transaction/viewtransactions',
    null,
    (path) => () => this.direct<{ transactions?: readonly Transaction[] }>(path, this.ofUser()),
  );

  getCredits() {
    return this.direct<UserCredits>('/transaction/getusercredits', this.ofUser());
  }

  /**
   * Uses `pdf` because a file is expected in place of a JSON reply. A refusal comes on the same
   * path, and the returned observable then fails with the backend's code and message.
   */
  readonly getInvoice = this.operation(
    '/transaction/getinvoice',
    USER_EVENT_TYPE.FLEET_GET_INVOICE,
    (path) => (body: { invoiceId: number | string }) => this.pdf(path, body),
  );

  // Jobs and job requests

  readonly getJobNotes = this.directCall('/job/getjobnotes');
  readonly getProvider = this.directCall('/provider/getprovider', { credentials: 'client' });
  readonly getProviderRatings = this.directCall('/provider/getproviderratings', { credentials: 'client' });
  readonly sendApplication = this.directCall('/provider/providerapplication', { credentials: 'client' });

  /**
   * The market in the reply is partial and may be missing altogether, so a caller must check each
   * setting before using it.
   */
  readonly getMarketData = this.judgedCall<{ market: string }, { market?: Partial<Market> }>(
    '/job/getmarket',
    { event: USER_EVENT_TYPE.GET_MARKET },
  );
  readonly createJobRequest = this.judgedCall<object, { jobRequestId: number }>('/job/addjobrequest', {
    event: USER_EVENT_TYPE.CREATE_JOB_REQUEST,
  });

  /**
   * Sends several job requests in one call; `linkJobRequests` applies to the whole batch. The
   * results are optional and have one code for each entry, so success of the call alone doesn't
   * prove that every job request was created.
   */
  createJobRequests(jobRequests: readonly object[], linkJobRequests: boolean, component: string) {
    const body = { jobRequests, linkJobRequests };
    return this.request<{ addJobRequestResults?: readonly BulkResult[] }>(
      '/job/addjobrequests',
      body,
      component,
      USER_EVENT_TYPE.CREATE_JOB_REQUESTS,
    );
  }

  /**
   * Keeps a `userId` or `masterUserId` from the search, so it can look for the jobs of others
   * within the role's scope.
   */
  readonly getAllJobs = this.judgedCall<
    JobSearch,
    { jobs?: readonly Job[]; providers?: readonly Provider[] }
  >('/job/findjobs', { event: USER_EVENT_TYPE.GET_ALL_JOBS, prepare: this.withRole });

  readonly findJobRequests = this.judgedCall<JobSearch, { jobRequests?: readonly JobRequest[] }>(
    '/job/findjobrequests',
    {
      event: USER_EVENT_TYPE.FIND_JOB_REQUESTS,
      // The user's id is spread last and therefore wins: a search with `userId` 3 by signed-in
      // user 7 asks for user 7. `withRole` then replaces the scope in the same manner.
      prepare: (search) => this.withRole({ ...search, ...this.ofUser() }),
    },
  );

  /** For this operation, a partial success is a failure, too. */
  findJobRequestsByUserId(search: JobSearch) {
    // Asks the same path as `findJobRequests`, but leaves the `userId` of the search alone, which
    // makes it the way to search for another user's job requests.
    const path = '/job/findjobrequests';
    return this.direct<{ jobRequests?: readonly JobRequest[] }>(path, this.withRole(search)).map((reply) => {
      // Throws the reply itself, not an `Error`, so whoever handles the failure can still read its
      // `responseCode` and the other fields.
      if (reply.responseCode !== RESPONSE_CODE.SUCCESS) throw reply;
      return reply;
    });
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
    // The id is read from the token on each call, so after a switch of account the next request
    // names the new user. Without an id in the token, `userId` is null but still present in the
    // body.
    return { userId: this.authService.getUserIdFromToken() };
  }

  private signInAgain({ responseCode, token }: Reply<{ token?: string }>): void {
    // Changes the login only if the reply is a success and brings a token. Otherwise the present
    // session stays as it is, so a refused password change signs nobody out.
    if (responseCode === RESPONSE_CODE.SUCCESS && token) this.authService.updateLogin(token);
  }

  /** Records why a code was refused, beside the event that every refusal gets. */
  private trackPromoCode(
    request: LoggedRequest,
    { responseCode }: ApiResponse,
    body: object,
    component: string,
  ): void {
    const label = promoCodeOutcome(responseCode);
    // Leaves out the two general outcomes: a success is no refusal, and a plain `error` names no
    // particular reason. Any other label is recorded with the code, the request and the body.
    if (!['success', 'error'].includes(label))
      this.eventTrackingService.trackErrorEvent(component, label, request, body, responseCode);
  }

  /**
   * Serves the two checks above. A code that means "not serviceable" is a useful answer, so it
   * reaches the caller as an ordinary value instead of a failure. Only an error in the stream,
   * such as an HTTP failure, takes the path through `handleError`.
   */
  private passThroughNonSuccess(path: string, body: object, eventType: UserEventType, component: string) {
    // The tracking service needs to know which request an event belongs to. Operations made by
    // `judgedCall` can be passed for this themselves; here the description is put together by
    // hand.
    const asked = { path: this.authService.getBackendUrl(path), eventType };
    return this.post(path, body, 'client').pipe(
      tap(({ responseCode }) =>
        this.eventTrackingService.trackSuccessEvent(component, 'success', asked, body, responseCode),
      ),
      catchError((failure: HttpErrorResponse) => {
        // An HTTP failure brings no response code from the backend, so 0 is recorded. The event
        // comes before `handleError`, so it is recorded whatever that method does with the
        // failure.
        this.eventTrackingService.trackErrorEvent(component, 'error', asked, body, 0);
        return this.handleError(failure);
      }),
    );
  }
}
