/*
 * Offers the backend's job, quote, scheduling, catalog and photo endpoints as functions that
 * return the reply. Plain calls are properties, built once per instance by the inherited
 * `judgedCall`, `directCall` and `operation` from a path and, where given, an event type and
 * credentials. Calls that choose a path, convert a reply or touch shared state are written out.
 * Quotes pass through `withAmounts` before callers see them. Beyond requests, the code writes to
 * two shared places: the currency, after an estimate for a visitor, and the photo credentials.
 */
import { inject, Service } from '@angular/core';
import { defer, map, Observable, of, switchMap, take, tap } from 'rxjs';
import { PhotoStore } from '../../platform/photo-store/photo-store';
import { RESPONSE_CODE } from '../constants/response-code';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import type { ApprovalCriteria, ExemptableEntry, ExemptableOption } from '../records/approval-criteria';
import type { Availability, AvailabilityRequest } from '../records/availability';
import type { Checklist } from '../records/checklist';
import type { DiagDecisionReply, DiagDecisionRequest, DiagGraph } from '../records/diagnosis';
import type { Job, JobRequest, Provider, ServiceLine } from '../records/job';
import type { OrgScope } from '../records/org-scope';
import type { PhotoCredentials } from '../../platform/photo-store/photo-credentials';
import type { Photo, PhotoSearch, PhotoUploadRecord } from '../records/photo';
import type { PromoDetails } from '../records/promo-details';
import type { AmountText, Quote } from '../records/quote';
import type { BundledService, ServiceItem } from '../records/service-item';
import type { JobTrace, MechanicProfile, ProviderContactInfo } from '../records/technician';
import type { Reply } from '../requests/api-response';
import { BaseRequestService } from '../requests/base-request.service';
import { RoleService } from '../session/role.service';
import { CurrencyService } from '../currency.service';
import { withAmounts } from './quote-amounts';

// The bodies and replies of `JobService`, which has the backend's operations on jobs, job requests, prices and times.

/** What to calculate a price for. Visitors without an account are identified by their keys. */
export interface PriceRequest {
  /**
   * Each field is optional, so the compiler accepts even `{}` and can't tell a caller that
   * something is missing.
   */
  readonly userId?: number | null;
  readonly vehicleId?: number | null;
  readonly zip?: string | null;
  readonly serviceCodes?: readonly number[];
  readonly services?: readonly (ServiceItem | BundledService)[];
  readonly promoCodes?: readonly string[];
  readonly locationId?: number | null;
  readonly payerId?: number;
  readonly email?: string | null;
  readonly token?: string | null;
  readonly prospectId?: number;
}

/** The request or job whose quote is looked up, optionally for only some of its services. */
export type QuoteOf = { readonly serviceIds?: readonly (number | undefined)[] } & (
  { readonly jobRequestId: number } | { readonly jobId?: number }
);

/** A new time for an appointment. */
export interface Rescheduling {
  readonly jobId: number;
  readonly locationId?: number;
  readonly startDate: string;
  readonly endDate: string;
  /** The `updateDate` of the record that the customer has seen. */
  readonly refreshDate?: string;
  /**
   * Unlike `locationId`, this can't be left out: a caller without a payment method has to pass
   * null.
   */
  readonly paymentMethodId: number | null;
}

/** The result of changing a request. If details are missing, it is not an appointment. */
export interface UpdatedJobRequest {
  readonly jobRequest?: JobRequest;
  readonly jobRequestId?: number;
  readonly jobRequestStatus?: number;
  /**
   * Holds flags for missing details, not a status number. The number is in `jobRequestStatus`.
   */
  readonly status?: MissingDetails;
}

/** What a customer still has to provide before a technician can come. */
export interface MissingDetails {
  /**
   * An absent flag reads as false, so a detail counts as missing only if the backend says so.
   */
  readonly missingLocation?: boolean;
  readonly missingPayment?: boolean;
  readonly missingPhone?: boolean;
}

/** What a fleet's employees need an approval for, and the services that can be exempt. */
interface ApprovalReply {
  readonly approvalCriteria?: ApprovalCriteria;
  /**
   * Either list may be absent here. `getApprovalCriteria` turns an absent one into an empty array,
   * so its callers needn't check.
   */
  readonly catalogEntryRecordList?: readonly ExemptableEntry[];
  readonly catalogOptionRecordList?: readonly ExemptableOption[];
}

/** Requests that one appointment takes care of. */
export interface JobRequestGroup {
  readonly id: number;
  /**
   * Has the type that `getBulkAvailability` and `scheduleJobRequests` take as their
   * `jobRequestIds`.
   */
  readonly jobRequestIds: readonly number[];
  /** How long the appointment takes. */
  readonly serviceHrs: number;
}

/** The backend's operations on jobs, on requests for them, and on their prices and times. */
@Service()
export class JobService extends BaseRequestService {
  /**
   * Field initializers run in order after the base class's constructor, which is why the
   * properties below can already call the inherited factories.
   */
  private readonly currencyService = inject(CurrencyService);
  private readonly photoStore = inject(PhotoStore);
  private readonly roleService = inject(RoleService);

  // Jobs

  readonly getJob = this.judgedCall<
    { jobId: number | null },
    { jobs?: readonly Job[]; providers?: readonly Provider[] }
  >('/job/getjobs', { event: USER_EVENT_TYPE.GET_JOB_REQUEST });
  /**
   * Takes a whole `Job`, not just the changed fields, and the reply may bring the job back.
   */
  readonly updateJob = this.judgedCall<Job, { job?: Job }>('/job/updatejob', {
    event: USER_EVENT_TYPE.CHANGE,
  });
  readonly updateJobNotes = this.judgedCall<
    { jobRequestId: number; externalId: string | null; authorization: string; authType: number },
    { fetchDate?: string }
  >('/job/updatejobnotes', { event: USER_EVENT_TYPE.CHANGE });
  readonly cancelJob = this.judgedCall('/job/canceljob', { event: USER_EVENT_TYPE.CANCEL_APPOINTMENT });
  readonly rescheduleJob = this.judgedCall<Rescheduling>('/job/reschedulejob', {
    event: USER_EVENT_TYPE.CHANGE,
  });
  readonly getBookingHours = this.judgedCall<object, { bookingHours?: number }>('/job/getbookinghours', {
    event: USER_EVENT_TYPE.GET_BOOKING_HOURS,
  });
  readonly getJobTrace = this.directCall<{ jobId: number }, JobTrace>('/job/getjobtrace');
  readonly getContactInfo = this.directCall<{ jobId: number }, ProviderContactInfo>('/job/getcontactinfo');
  /**
   * The technician is named either by a job or by the address of the profile, so a profile can be
   * asked for without knowing a job.
   */
  readonly getMechanicProfile = this.directCall<{ jobId: number } | { profileUrl: string }, MechanicProfile>(
    '/job/viewprofile',
    { credentials: 'client' },
  );
  readonly rateMechanic = this.directCall<{ jobId: number; comment?: string; rating: number }>(
    '/job/rateprovider',
  );
  readonly getRatings = this.directCall('/job/getratings');
  readonly getJobNotes = this.directCall('/job/getjobnotes');
  readonly addContact = this.directCall('/job/addcontact');

  /** The answer leaves out vehicles that have never been inspected. */
  readonly getLatestChecklist = this.judgedCall<
    { vehicleIds: readonly number[] },
    { checklists?: readonly Checklist[] }
  >('/job/getlatestchecklist');

  /**
   * The reply is a PDF, so the inner function calls `pdf` with the path and the body instead of
   * making an ordinary request. The event type is given to `operation` alone.
   */
  readonly getServiceReports = this.operation(
    '/job/getservicereports',
    USER_EVENT_TYPE.VIEW_RAVEVAV_REPORT_PDF,
    (path) => (body: object) => this.pdf(path, body),
  );

  // Job requests and quotes

  readonly getJobRequest = this.directCall<{ jobRequestId: number }, { jobRequest?: JobRequest }>(
    '/job/getjobrequest',
    { event: USER_EVENT_TYPE.GET_JOB_REQUEST },
  );
  /**
   * Shares its event type with `cancelJob`, so the type alone doesn't tell whether a job or a
   * request was cancelled.
   */
  readonly cancelJobRequest = this.judgedCall('/job/canceljobrequest', {
    event: USER_EVENT_TYPE.CANCEL_APPOINTMENT,
  });
  /**
   * The body is typed as a mere `object`, so the compiler doesn't check its fields. Before
   * treating the result as an appointment, look at `status` in the reply.
   */
  readonly updateJobRequest = this.judgedCall<object, UpdatedJobRequest>('/job/updatejobrequest', {
    event: USER_EVENT_TYPE.UPDATE_JOB_REQUEST,
  });
  readonly updateJobRequestLocation = this.judgedCall<
    { jobRequestId: number; notes: string; keyDetails: string },
    { fetchDate?: string }
  >('/job/updatejobrequestlocation', { event: USER_EVENT_TYPE.UPDATE_JOB_REQUEST });
  readonly updateJobRequestStatus = this.directCall('/job/updatejobrequeststatus');
  /**
   * The type exposes just two fields of each quote. A caller that needs more has to widen the
   * `Pick` first.
   */
  readonly getQuotesToApprove = this.directCall<
    { masterUserId?: number },
    { quotes?: readonly Pick<JobRequest, 'vehicleId' | 'contactId'>[] }
  >('/job/getquotestoapprove');
  /** Hands a booked used-car inspection to the partner who does it. */
  readonly assignPartnerJob = this.judgedCall<{ id: number }>('/job/assignpartnerjob');
  readonly addEstimate = this.directCall<{ estimate: object }>('/transaction/addestimate');

  /**
   * Written with `operation` because the reply needs converting: `withAmounts` turns a total such
   * as '1,250.50' into 1250.5. Here `map` is a method of what `request` returns, not the RxJS
   * operator that `unauthenticatedEstimate` uses.
   */
  readonly getQuote = this.operation(
    '/transaction/getquote',
    USER_EVENT_TYPE.GET_QUOTE,
    (path, event) =>
      (quoteOf: QuoteOf, component = '') =>
        this.request<Quote>(path, quoteOf, component, event).map(withAmounts),
  );

  /**
   * Uses the same path as `getQuote`; the added `retrievePDF` is what asks for a document. The
   * spread makes a new body, so the caller's object stays unchanged.
   */
  getQuotePdf(quoteOf: QuoteOf): Observable<Blob> {
    return this.pdf('/transaction/getquote', { ...quoteOf, retrievePDF: true });
  }

  // Prices and promotions

  readonly getPromoDetails = this.directCall<{ promoCode: string }, PromoDetails>(
    '/transaction/getpromodetails',
    { credentials: 'client' },
  );
  /**
   * These totals don't pass through `withAmounts`, so callers get them as they were sent and have
   * to convert them before calculating.
   */
  readonly getPriceHistory = this.directCall<
    { jobRequestId: number },
    { prices?: readonly { readonly total: AmountText }[] }
  >('/job/getpricehistory');
  readonly approvePrice = this.directCall<{ approval: object; jobId: number }>('/job/approveprice', {
    event: USER_EVENT_TYPE.APPROVE_PRICE,
  });

  /**
   * Leaves the shared currency alone, unlike `unauthenticatedEstimate`. A caller that shows this
   * price with a symbol has to take care of the currency itself.
   */
  getPrice(body: PriceRequest, component = ''): Observable<Quote> {
    const { GET_QUOTE } = USER_EVENT_TYPE;
    return this.request<Quote>('/transaction/getprice', body, component, GET_QUOTE).map(withAmounts);
  }

  /** The price for a visitor without an account. */
  unauthenticatedEstimate(body: PriceRequest): Observable<Quote> {
    // Goes out with `client` credentials, as there is no account to ask for. The order in the pipe
    // matters little for the currency, but subscribers get the amounts as numbers.
    return this.direct<Quote>('/transaction/getsimpleprice', body, 'client').pipe(
      map(withAmounts),
      tap(({ responseCode, currency }) => {
        // A refused estimate keeps the former currency. A successful one without a currency passes
        // undefined on, which replaces the former code. As this is a side effect of the stream,
        // nothing is set until somebody subscribes.
        if (responseCode === RESPONSE_CODE.SUCCESS) this.currencyService.setCurrencyCode(currency?.code);
      }),
    );
  }

  // Free times

  readonly getAvailability = this.directCall<AvailabilityRequest, Availability>('/job/getavailability', {
    event: USER_EVENT_TYPE.GET_AVAILABILITY,
    credentials: 'client',
  });
  /**
   * Same path and body as `getAvailability`, but without the `client` credentials and without an
   * event type.
   */
  readonly getAvailabilityAuthed = this.directCall<AvailabilityRequest, Availability>('/job/getavailability');
  readonly getQvbAvailability = this.judgedCall('/job/getqvbavailability', {
    event: USER_EVENT_TYPE.CHECK_QVB_AVAILABILITY,
    credentials: 'client',
  });
  readonly getBulkJrGroups = this.judgedCall<
    { jobRequestIds: readonly number[] },
    { jobRequestGroups?: readonly JobRequestGroup[] }
  >('/job/getbulkjrgroups', { event: USER_EVENT_TYPE.GET_BULK_JR_GROUPS });
  /**
   * The body is an ordinary availability request plus the ids, and the reply has the same shape as
   * for a single appointment, so both can be handled alike.
   */
  readonly getBulkAvailability = this.judgedCall<
    AvailabilityRequest & { jobRequestIds: readonly number[] },
    Availability
  >('/job/getbulkavailability', { event: USER_EVENT_TYPE.GET_BULK_AVAILABILITY });
  readonly scheduleJobRequests = this.judgedCall<{
    jobRequestIds: readonly number[];
    /**
     * One start applies to the whole list of requests. No end is sent, unlike in `Rescheduling`.
     */
    start: string;
    locationId?: number;
  }>('/job/schedulejobrequests', { event: USER_EVENT_TYPE.SCHEDULE_JOB_REQUESTS });
  readonly unscheduleJobRequests = this.judgedCall<{ jobRequestIds: readonly number[] }>(
    '/job/unschedulejobrequests',
    { event: USER_EVENT_TYPE.UNSCHEDULE_JOB_REQUESTS },
  );

  // Packages of services, and the questions that lead to a diagnosis

  readonly getDiagDecision = this.judgedCall<DiagDecisionRequest, DiagDecisionReply>('/job/getdiagdecision', {
    event: USER_EVENT_TYPE.GET_DIAG_DECISION,
    credentials: 'client',
  });
  readonly getDiagGraph = this.judgedCall<object, { graph?: DiagGraph }>('/job/getdiaggraph', {
    event: USER_EVENT_TYPE.GET_DIAG_GRAPH,
    credentials: 'client',
  });

  /**
   * `Fields` is the caller's claim about the reply. Nothing here checks it at run time.
   */
  getServiceBundles<Fields = object>(body: object, component = '') {
    const { GET_SERVICE_BUNDLES, GET_SERVICE_BUNDLES_AUTHED } = USER_EVENT_TYPE;
    // The login is looked at when the method is called, so a result kept from before a login still
    // belongs to the visitor's path. The two paths have event types of their own, and the last
    // argument is true for visitors only.
    return this.authService.loggedIn()
      ? this.request<Fields>('/catalog/getservicebundlesauthed', body, component, GET_SERVICE_BUNDLES_AUTHED)
      : this.request<Fields>('/catalog/getservicebundles', body, component, GET_SERVICE_BUNDLES, true);
  }

  /**
   * In contrast to `getServiceBundles`, visitors and users share one path and one event type; only
   * the last argument depends on the login.
   */
  getMaintenanceServices(body: object, component = '') {
    return this.request<{ services?: readonly ServiceItem[] }>(
      '/catalog/getmaintenanceservices',
      body,
      component,
      USER_EVENT_TYPE.GET_MAINTENANCE_SERVICES,
      !this.authService.loggedIn(),
    );
  }

  // Photos

  readonly getPhotos = this.judgedCall<
    PhotoSearch,
    { photos?: readonly Omit<Photo, 'url'>[]; credentials?: PhotoCredentials }
  >('/job/getphotos', { event: USER_EVENT_TYPE.GET_PHOTOS });
  readonly removePhoto = this.directCall<{ photoId: number }>('/job/removephoto', {
    event: USER_EVENT_TYPE.DELETE_PHOTO,
  });

  readonly updatePhotos = this.directCall('/job/updatephotos');

  savePhotos(body: { readonly photos: readonly PhotoUploadRecord[] }) {
    // The event log has always had these calls under this name.
    return this.request('/job/savephotos', body, 'TODO', USER_EVENT_TYPE.SAVE_PHOTOS);
  }

  /** Returns the stored credentials for as long as they are valid. */
  getPhotoCredentials(): Observable<Reply<{ credentials?: PhotoCredentials }>> {
    // `defer` puts off the look into the store until somebody subscribes. An observable that is
    // kept and subscribed to again therefore checks the validity anew instead of repeating an old
    // answer.
    return defer(() => {
      const credentials = this.photoStore.validCredentials();
      // Imitates a successful reply, so callers needn't know whether a request was made.
      if (credentials) return of({ responseCode: RESPONSE_CODE.SUCCESS, credentials });
      // Has to be taken before the request is sent. If it were taken when the reply arrives, a
      // session that ended in between would go unnoticed.
      const stillOpen = this.authService.watchSession();
      return this.direct<{ credentials?: PhotoCredentials }>('/job/getphotocredentials', {}).pipe(
        tap((reply) => {
          // Credentials that arrive after the session has ended would otherwise be kept for
          // whoever logs in next. The reply itself still reaches the subscriber, whether or not it
          // is stored.
          if (reply.credentials && stillOpen()) this.photoStore.setCredentials(reply.credentials);
        }),
      );
    });
  }

  // What a fleet's employees need an approval for

  getApprovalCriteria(masterUserId: number, component = '') {
    // `take(1)` settles on the first role. Without it, each later role would make `switchMap` send
    // another request and give the caller another reply.
    return this.roleService.getUserRole().pipe(
      take(1),
      switchMap((role) => {
        const { organizationId, regionId, hubId } = (role?.orgContext ?? {}) as OrgScope;
        // Spreading a missing role adds nothing, so the body is then just `{ masterUserId }`. With
        // a role that has no `orgContext`, the three ids are present but undefined.
        const body = { masterUserId, ...(role && { organizationId, regionId, hubId }) };
        return this.request<ApprovalReply>('/job/getapprovalcriteria', body, component);
      }),
      map((reply) => ({
        ...reply,
        catalogEntryRecordList: withoutRepeats(reply.catalogEntryRecordList),
        catalogOptionRecordList: withoutRepeats(reply.catalogOptionRecordList),
      })),
    );
  }

  /**
   * Takes the criteria alone, without the lists of services that `getApprovalCriteria` returns
   * beside them.
   */
  updateApprovalCriteria(criteria: ApprovalCriteria, component = '') {
    return this.request('/job/updateapprovalcriteria', criteria, component);
  }
}

/**
 * Returns the first record of each product. A record without a product is left out if there is one with the same name.
 */
function withoutRepeats<T extends Pick<ServiceLine, 'productId' | 'name'>>(records: readonly T[] = []): T[] {
  // A `productId` of 0 counts as none, so such a record is compared by name with those kept so
  // far. Order matters: 0 'Tires' is dropped after 6 'Tires' but stays if it comes first, because
  // 6 is then compared by its id alone.
  const isRepeated = ({ productId, name }: T, unique: readonly T[]) =>
    unique.some((other) => (productId ? other.productId === productId : other.name === name));
  // Builds a new array at each kept record and leaves the reply's own list untouched. The kept
  // records stay in the backend's order.
  return records.reduce<T[]>(
    (unique, record) => (isRepeated(record, unique) ? unique : [...unique, record]),
    [],
  );
}
