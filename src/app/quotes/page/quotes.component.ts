/*
 * Loads the customer's open requests and splits them into priced and pending ones, narrowed by a
 * vehicle or a contact. The list is provided by this component, so the quote box inside the page
 * shares its errors, busy flag and reloads. Two effects run beside the first load: one follows a
 * link to a single request and moves on to the appointments if it has become one, the other
 * fetches the quotes a master has to approve. Failures of all three end up in the same error
 * message.
 */
import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router, RouterLink } from '@angular/router';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import type { JobRequest } from '../../core/records/job';
import type { Contact } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiMessageComponent } from '../../shared/messages/vidadi-message.component';
import { describePage } from '../../shared/page-description';
import { ContactSearchSource } from '../../shared/search-selectors/contact-search-source';
import { VehicleSearchSource } from '../../shared/search-selectors/vehicle-search-source';
import { visitsOf } from '../../shared/search-selectors/visits-of';
import { VidadiContactSearchSelectorComponent } from '../../shared/search-selectors/vidadi-contact-search-selector.component';
import { VidadiVehicleSearchSelectorComponent } from '../../shared/search-selectors/vidadi-vehicle-search-selector.component';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { QuoteBoxComponent } from '../box/quote-box.component';
import { PendingQuoteComponent } from '../list/pending-quote.component';
import { QuoteList } from '../list/quote-list';
import { QuotesService } from '../quotes.service';

const COMPONENT = 'quotes';

/** The fields by which quotes can be filtered. */
type Filtered = Pick<JobRequest, 'vehicleId' | 'contactId'>;

/** Shows the customer's requests that have not been booked yet. */
@Component({
  selector: 'app-quotes',
  imports: [
    ErrorComponent,
    IconComponent,
    FullPageSpinnerComponent,
    MatButton,
    PendingQuoteComponent,
    QuoteBoxComponent,
    RouterLink,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiContactSearchSelectorComponent,
    VidadiMessageComponent,
    VidadiSpinnerComponent,
    VidadiVehicleSearchSelectorComponent,
    WaitingTextComponent,
  ],
  templateUrl: './quotes.component.html',
  providers: [QuoteList],
  host: { class: 'page' },
})
export class QuotesComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Both selectors are undefined while the template doesn't render them, hence the optional calls
   * in the filter methods.
   */
  private readonly vehicleSelector = viewChild(VidadiVehicleSearchSelectorComponent);
  private readonly contactSelector = viewChild(VidadiContactSearchSelectorComponent);

  /** The request that a link leads to. It may have become an appointment in the meantime. */
  readonly jobRequestId = input<string>();

  protected readonly list = inject(QuoteList);
  private readonly user = this.userService.user;
  /** A fleet's master, who sees the quotes of all employees. */
  protected readonly isMaster = computed(() => !!this.user().master);
  protected readonly messages = inject(QuotesService).readMessages();
  /**
   * Shared by all loading steps, so a later failure replaces an earlier one. An empty string means
   * that there is no error.
   */
  protected readonly errorMessage = signal('');
  protected readonly quotesLoaded = signal(false);

  protected readonly vehicles = inject(VehicleSearchSource);
  protected readonly contacts = inject(ContactSearchSource);
  private readonly selectedVehicle = signal<Vehicle | null>(null);
  private readonly selectedContact = signal<Contact | null>(null);

  /**
   * Stays empty unless the user is a master. The page uses it only to decide whether there is
   * anything to show.
   */
  private readonly approvalRequests = signal<readonly Filtered[]>([]);
  protected readonly filteredQuotes = computed(() => this.filter(this.list.priced()));
  protected readonly filteredPendingQuotes = computed(() => this.filter(this.list.pending()));
  /**
   * Counts what is left after filtering. With three priced quotes, none of them for the chosen
   * vehicle, and nothing pending or to approve, this is false.
   */
  protected readonly hasQuotes = computed(() =>
    [this.filteredQuotes(), this.filteredPendingQuotes(), this.filter(this.approvalRequests())].some(
      ({ length }) => length > 0,
    ),
  );
  /**
   * Looks at the unfiltered list on purpose: otherwise a choice that matches no quote would remove
   * the very filter needed to undo it. A missing contactId counts as 0, meaning no contact.
   */
  protected readonly showContactFilter = computed(
    () => this.quotesLoaded() && this.list.priced().some(({ contactId = 0 }) => contactId > 0),
  );

  protected readonly icons = { quotes: faFileInvoiceDollar };

  constructor() {
    describePage('Vidadi - Quotes');
    // Runs again if the link's id changes while the page stays open. The id arrives as text and is
    // converted to a number for the request.
    effect(() => {
      const id = this.jobRequestId();
      if (id) untracked(() => void this.getExistingJobRequest(Number(id)));
    });
    // Only a change of the user sets this off; what the two steps read is untracked. A user
    // without an id although somebody is logged in means that the account's data could not be had,
    // so this is reported as an error.
    effect(() => {
      const { id, master } = this.user();
      untracked(() => {
        if (master) void this.loadApprovalRequests(id);
        if (!id && this.authService.loggedIn()) this.reportLoading('Error getting quotes. Please try again');
      });
    });
    void this.load();
  }

  // Only one filter applies at a time: choosing one clears the other.

  protected filterByVehicle(vehicle: Vehicle | null): void {
    this.selectedVehicle.set(vehicle);
    // Only a real choice clears the other selector. As null never does, the two handlers can't go
    // on clearing each other in turn.
    if (vehicle) this.contactSelector()?.clear();
  }

  protected filterByContact(contact: Contact | null): void {
    this.selectedContact.set(contact);
    if (contact) this.vehicleSelector()?.clear();
  }

  private filter<Item extends Filtered>(all: readonly Item[]): readonly Item[] {
    // Both selections are passed on, though at most one is meant to be set. The type parameter
    // keeps full requests as full requests, while the quotes to approve need no more than the two
    // filtered fields.
    return visitsOf(this.selectedVehicle(), this.selectedContact(), all);
  }

  protected async load(): Promise<void> {
    this.errorMessage.set('');
    // The list reports failure by returning false and keeps what it had loaded before, so quotes
    // from an earlier load stay available beside the message.
    if (!(await this.list.load())) this.errorMessage.set('Error getting jobs, please try again.');
  }

  private async loadApprovalRequests(masterUserId?: number): Promise<void> {
    const reply = await answerOf(this.jobService.getQuotesToApprove({ masterUserId }));
    if (!reply) this.reportLoading('Error getting quotes to approve. Please try again');
    else if (reply.responseCode === RESPONSE_CODE.SUCCESS) this.approvalRequests.set(reply.quotes ?? []);
  }

  private async getExistingJobRequest(jobRequestId: number): Promise<void> {
    const body = { jobRequestId };
    const { responseCode, jobRequest } = await replyOf(this.jobService.getJobRequest(body));
    // The last three arguments that both tracking calls below have in common. The tuple type lets
    // them be spread in this order.
    const outcome = [this.jobService.getJobRequest, body, responseCode] as const;
    // Judged by the status, not by the response code: without one there is no telling whether the
    // request is still a quote.
    if (!jobRequest?.status) {
      this.errorMessage.set('Error getting job request, please try again.');
      this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...outcome);
      return;
    }
    const { NEW, CLAIMED } = JOB_REQUEST_STATUS;
    // With any other status the customer stays here, where the list shows the request if it still
    // counts as a quote.
    if (jobRequest.status !== NEW && jobRequest.status !== CLAIMED) return;
    this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...outcome);
    // The customer may have left while the request was running, and must not be taken away from
    // the page they went to.
    if (!this.destroyRef.destroyed) await this.router.navigateByUrl('/appointments');
  }

  private reportLoading(message: string): void {
    this.errorMessage.set(message);
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.PAGE_LOAD, COMPONENT, 'error', { path: '/user/getquotestoapprove' }, ''),
    );
  }
}
