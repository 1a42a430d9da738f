import { computed, inject, Injectable, signal } from '@angular/core';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { Visits } from '../../core/jobs/visits';
import type { JobRequest } from '../../core/records/job';
import { OutdatedBy, reasonFor } from '../../core/requests/outcome';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { ServiceFilterPipe } from '../../shared/pipes/service-filter.pipe';
import { vehicleDisplay } from '../../shared/pipes/vehicle-display.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { changedQuote } from '../../shared/errors/changed-quote';
import { isPendingQuote, isPricedQuote } from './quote-kinds';

const NOT_REMOVED = "That's weird. We couldn't remove the quote. Please try again!";

/** The signed-in user's requests that are not appointments yet, and what went wrong with each of them. */
@Injectable()
export class QuoteList {
  private readonly userService = inject(UserService);
  private readonly visits = inject(Visits);
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly services = inject(ServiceFilterPipe);
  private readonly user = this.userService.user;

  private readonly jobRequests = signal<readonly JobRequest[] | null>(null);
  private readonly errors = signal<Readonly<Record<number, ErrorRecord | null>>>({});

  readonly isLoaded = computed(() => this.jobRequests() !== null);
  /** How often the list has been loaded. Each time, the quotes may have other prices. */
  readonly timesLoaded = signal(0);
  readonly pending = computed(() => (this.jobRequests() ?? []).filter(isPendingQuote).reverse());
  /** Leaves out colleagues' quotes that need an approval, which is given on another page. */
  readonly priced = computed(() =>
    (this.jobRequests() ?? []).filter(
      (quote) =>
        isPricedQuote(quote) &&
        (quote.status !== JOB_REQUEST_STATUS.PENDING_APPROVAL || quote.userId === this.user().id),
    ),
  );
  /** The id of the quote that was booked or deleted last. */
  readonly lastDropped = signal(0);
  /** True while a quote is being booked or deleted. */
  readonly busy = signal(false);

  errorOf({ id }: JobRequest): ErrorRecord | null {
    return this.errors()[id] ?? null;
  }

  setError({ id }: JobRequest, error: ErrorRecord | null): void {
    this.errors.update((errors) => ({ ...errors, [id]: error }));
  }

  /** Loads the requests, for a master those of the whole account. Returns whether that worked. */
  async load(): Promise<boolean> {
    const { id, master } = this.user();
    const search = master ? { masterUserId: id } : {};
    const { responseCode, jobRequests = [] } = await replyOf(this.userService.findJobRequests(search));
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.jobRequests.set(jobRequests);
      this.timesLoaded.update((times) => times + 1);
      return true;
    }
    this.eventTrackingService.trackErrorEvent(
      'QuotesComponent',
      'error',
      this.userService.findJobRequests,
      search,
      responseCode,
    );
    return false;
  }

  async remove(quote: JobRequest): Promise<void> {
    const services = this.services.transform(quote.services).map(({ name }) => name);
    const isSure = await openWarningModal(this.modal, {
      warningMessage: 'This will delete your quote.',
      warningContent: [vehicleDisplay(quote), services.join(', ')].filter(isNotEmpty).join(' - '),
    });
    if (!isSure || this.busy()) return;
    const body = { jobRequestId: quote.id };
    this.setError(quote, null);
    this.busy.set(true);
    const outcome = await this.visits.deleteQuote(quote);
    this.busy.set(false);
    if (outcome.is === 'outdated') return this.catchUp(quote, outcome.now);

    const isRemoved = outcome.is === 'done';
    const label = isRemoved ? 'success' : 'error';
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.REMOVE_QUOTE, 'quotes', label, this.jobService.cancelJobRequest, body),
    );
    if (isRemoved) this.drop(quote);
    else this.setError(quote, reasonFor(outcome, { message: NOT_REMOVED }));
  }

  /** Shows what has become of a quote if the list is old, and says so. */
  async catchUp(quote: JobRequest, now: OutdatedBy): Promise<void> {
    if (now === 'appointment') {
      this.drop(quote);
      return this.snackBar.show(changedQuote.appointment.message, 10);
    }
    if (now === 'changed') await this.load();
    this.setError(quote, changedQuote[now]);
  }

  /** Removes a request from the list that is no longer a quote. */
  drop({ id }: JobRequest): void {
    this.jobRequests.update((all) => all && all.filter((quote) => quote.id !== id));
    this.lastDropped.set(id);
  }
}
