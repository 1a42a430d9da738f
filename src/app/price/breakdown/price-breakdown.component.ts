/*
 * Loads one price, shows it and lets the customer approve it. The price resource loads again when
 * an input changes, and computed signals derive the rows, the error and the need for approval from
 * its value. An approval runs from clickApprovePrice through approve to Visits, which gets the
 * visit and the price as shown here; the outcome ends in the approved event, in a refusal or in a
 * newer price to decide on. For a finished job, load saves the receipt and emits closed, so there
 * is no quote to show.
 */
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faPrint } from '@fortawesome/free-solid-svg-icons/faPrint';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { APPROVAL_TYPE, JOB_REQUEST_STATUS, JOB_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import { SeenPrice, VisitOutcome, Visits } from '../../core/jobs/visits';
import { isJob, JobRequest, Visit } from '../../core/records/job';
import type { AmountText, Quote } from '../../core/records/quote';
import { codeOf, failed, reasonFor } from '../../core/requests/outcome';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../platform/settings';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { isEmpty, isNotEmpty } from '../../core/utilities/emptiness';
import { withPatience } from '../../platform/patience';
import { getCurrencySymbol } from '../../core/utilities/money';
import { SAVED_ON_WEBSITE, saveFile } from '../../core/utilities/pdf';
import { changedAppointment } from '../../shared/errors/changed-appointment';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { dialogHolder } from '../../shared/modal/hold-dialog';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { PrintService } from '../../shared/printing/print.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { EventTrackingDirective } from '../../shared/widgets/event-tracking.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { VidadiSubheaderComponent } from '../../shared/widgets/vidadi-subheader.component';
import { jobRows, Money, referenceRows, vehicleRows } from './breakdown-rows';
import { PriceRowsComponent } from './price-rows.component';
import { hasReceipt, PricedJob, priceSubject } from './price-subject';
import { QuoteApprovalHistoryComponent } from './quote-approval-history.component';
import { QuoteTransactionComponent } from './quote-transaction.component';

const COMPONENT = 'PriceBreakdownComponent';

/**
 * Shown if no price could be loaded, whereas the next one is the fallback for an approval that
 * failed while a price was shown.
 */
const noQuote = {
  header: 'Uh oh!',
  message: 'Something went sideways. Please go back and try again!',
};
const notApproved = { header: 'Uh oh!', message: 'Something went wrong. Please try again.' };

/**
 * Shows how a price is made up: the price of the given quote, job or request or, without one, of the quote that another
 * page has stored on the device. If the price has changed, the customer can approve it here. For a finished job, the
 * component saves the receipt instead.
 */
@Component({
  selector: 'app-price-breakdown',
  imports: [
    ErrorComponent,
    EventTrackingDirective,
    IconComponent,
    FullPageSpinnerComponent,
    HideInAppDirective,
    MatButton,
    PriceRowsComponent,
    QuoteApprovalHistoryComponent,
    QuoteTransactionComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
    VidadiSubheaderComponent,
  ],
  templateUrl: './price-breakdown.component.html',
  styleUrl: './price-breakdown.component.scss',
  host: { class: 'stack' },
})
export class PriceBreakdownComponent {
  private readonly settings = inject(SETTINGS);
  private readonly jobService = inject(JobService);
  private readonly visits = inject(Visits);
  private readonly constantsService = inject(ConstantsService);
  private readonly utilitiesService = inject(UtilitiesService);
  private readonly track = inject(EventTrackingService).replyTracker(COMPONENT);
  private readonly printService = inject(PrintService);
  private readonly holdDialog = dialogHolder();
  /**
   * Tells the asynchronous steps whether the component is gone by the time they continue, since
   * emitting from an output of a destroyed component throws.
   */
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = inject(UserService).user;
  private readonly printContents = viewChild.required<ElementRef<HTMLElement>>('printContents');

  readonly quote = input<Partial<Quote>>({});
  readonly job = input<PricedJob | null>();
  readonly jobRequest = input<JobRequest | null>();
  readonly hideApprovals = input(false, { transform: booleanAttribute });

  readonly closed = output();
  readonly approved = output();

  /** The price that was approved before, and its request. */
  private readonly lastApproved = signal<{ jobRequestId: number; total?: AmountText } | null>(null);
  /** Null if the price could not be loaded. */
  protected readonly price = resource({
    // The loader is not tracked, so the inputs have to be read here for a change to start a new
    // load. load itself reads them again through the signals.
    params: () => ({ quote: this.quote(), job: this.job(), jobRequest: this.jobRequest() }),
    loader: () => this.load(),
  });
  private readonly subject = computed(() => priceSubject(this.job(), this.jobRequest()));
  /**
   * Reading the value of a failed resource throws, so hasValue comes first. Null therefore stands
   * for loading, for an error and for a load that found nothing.
   */
  private readonly loaded = computed(() => (this.price.hasValue() ? this.price.value() : null));
  /**
   * An empty quote lets the signals below read its fields without checking for null.
   */
  private readonly shownQuote = computed(() => this.loaded() ?? {});

  private readonly receiptSaved = signal(false);
  /**
   * Remains true once the receipt is saved. The price is null by then, which would otherwise count
   * as an error.
   */
  protected readonly busy = computed(() => this.price.isLoading() || this.receiptSaved());
  protected readonly details = computed(() => this.shownQuote().details ?? {});
  protected readonly lastApprovedTotal = computed(() => {
    // The inputs may have changed since the history was loaded. Comparing the ids keeps the total
    // of one request from appearing beside the price of another.
    const { jobRequestId, total } = this.lastApproved() ?? {};
    return jobRequestId === this.subject().jobRequestId ? total : undefined;
  });
  protected readonly money = computed<Money>(() => {
    const symbol = getCurrencySymbol(this.shownQuote().currency?.code);
    // The pattern matches a leading minus or the empty start of the text, and the symbol follows
    // it. With the symbol $, '5.00' becomes '$5.00' and '-5.00' becomes '-$5.00'. A missing amount
    // gives the symbol alone.
    return (amount = '') => String(amount).replace(/^-?/, `$&${symbol}`);
  });
  protected readonly jobRows = computed(() => jobRows(this.details(), this.money()));
  protected readonly vehicleRows = computed(() => vehicleRows(this.details()));
  protected readonly referenceRows = computed(() => {
    const { servicePrices = [] } = this.shownQuote();
    // One service price with a payer id above 0 is enough for the label to speak of a warranty
    // claim. A missing id counts as 0.
    return referenceRows(
      this.job() ?? {},
      servicePrices.some(({ payerId = 0 }) => payerId > 0),
    );
  });

  /** The job whose price can be approved. If the host gives none, it is the job of the quote. */
  private readonly jobId = computed(() => this.job()?.id ?? this.details().jobId);
  /**
   * One failing condition is enough to rule out the approval. A request passed in as jobRequest is
   * just shown, while a request passed in as job can be approved, since its own id then serves as
   * jobId.
   */
  protected readonly needsApproval = computed(
    () =>
      !this.hideApprovals() &&
      !this.shownQuote().approved &&
      !this.user().masterUserId &&
      !this.jobRequest() &&
      this.job()?.status !== JOB_STATUS.COMPLETE &&
      !!this.jobId(),
  );
  /** The appointment or request as the customer has seen it, if the host has given one. */
  private readonly shownVisit = linkedSignal<Visit | undefined>(() => {
    // Follows the inputs, but clickApprovePrice can replace the value with a newer visit, which
    // stays until an input changes. A record that isJob rejects gives undefined, and approve then
    // looks the visit up.
    const { request } = this.subject();
    const job = this.job();
    return request ?? (job && isJob(job) ? job : undefined);
  });
  /** The price that is shown, if the backend was asked for it here. Other pages may have got theirs in another way. */
  private askedPrice?: SeenPrice;
  /** Whether the price or the appointment has changed while it was shown here. */
  protected readonly isChanged = signal(false);
  protected readonly approving = signal(false);
  /** Whether the customer has approved the price here. */
  readonly isApproved = signal(false);
  private readonly refusal = signal<ErrorRecord | null>(null);
  /**
   * In the app, load doesn't fetch the receipt of a finished job, so the message sends the
   * customer to the website.
   */
  private readonly isOnWebsiteOnly = computed(() => this.settings.app && hasReceipt(this.job()));
  /**
   * While a price is shown, only a refused approval is an error. During the first load this
   * already gives noQuote, so it means something only once busy is false.
   */
  protected readonly error = computed(() => {
    if (this.loaded()) return this.refusal();
    return this.isOnWebsiteOnly() ? { message: SAVED_ON_WEBSITE } : noQuote;
  });
  /**
   * Another try can't help where the receipt is to be had only on the website.
   */
  protected readonly canTryAgain = computed(() => !this.loaded() && !this.isOnWebsiteOnly());

  protected readonly changed = changedAppointment.changed;
  protected readonly icons = { close: faXmark, print: faPrint };
  protected readonly events = USER_EVENT_TYPE;

  protected async clickApprovePrice(): Promise<void> {
    // Set before the first await, the flag makes a second click return at once, so one decision
    // sends one approval.
    if (this.approving()) return;
    this.approving.set(true);
    // Clears the notice of an earlier change, since this click is a decision about the price as it
    // is now.
    this.isChanged.set(false);
    const outcome = await this.holdDialog(() => this.approve());
    if (outcome.is === 'outdated' && outcome.now === 'changed') {
      // The newer visit has to replace the old one, or the next approval would again be compared
      // with the outdated one.
      this.shownVisit.set(outcome.visit);
      // Asks the backend directly, because findQuote could return the old quote that came with the
      // job. This also renews askedPrice for the next approval. If no quote comes back, the price
      // becomes null and noQuote is shown.
      this.price.set(await this.askForQuote());
      this.isChanged.set(true);
    }
    this.approving.set(false);
    if (outcome.is === 'done') {
      this.isApproved.set(true);
      // The customer may have left while the approval was under way. It still counts, but nobody
      // is told.
      if (!this.destroyRef.destroyed) this.approved.emit();
    } else if (outcome.is !== 'outdated') {
      this.refusal.set(reasonFor(outcome, notApproved));
    } else if (outcome.now !== 'changed') {
      // What remains is a visit that is outdated without a changed version to show, so it is
      // treated as deleted.
      this.refusal.set(changedAppointment.deleted);
    }
  }

  protected print(): void {
    void this.printService.print(this.printContents().nativeElement);
  }

  /**
   * The order matters: a given quote comes before everything else, even for a finished job, then
   * comes the receipt, and only then the search for a quote. Null leads to an error message,
   * except after a saved receipt.
   */
  private async load(): Promise<Partial<Quote> | null> {
    const given = this.quote();
    if (isNotEmpty(given)) return given;
    const job = this.job();
    if (hasReceipt(job)) return this.settings.app ? null : this.saveReceipt(job.id);

    const { jobRequestId } = this.subject();
    const quote = await this.findQuote();
    if (!quote || isEmpty(quote.details)) return null;
    // The history serves only to show the earlier total beside the new one, so it is not asked for
    // if the quote is approved already or no request is known.
    if (jobRequestId && !quote.approved) await withPatience(this.loadHistory(jobRequestId));
    return quote;
  }

  private async loadHistory(jobRequestId: number): Promise<void> {
    const { responseCode, prices } = await replyOf(this.jobService.getPriceHistory({ jobRequestId }));
    // The first entry is taken as the latest approval, and an empty list leaves the total
    // undefined. Without success, lastApproved keeps its old value, which is why it carries the
    // request id.
    if (responseCode === RESPONSE_CODE.SUCCESS)
      this.lastApproved.set({ jobRequestId, total: prices?.[0]?.total });
  }

  private async findQuote(): Promise<Quote | null> {
    // The quote that comes with the record is preferred, then the stored one, then the backend.
    // The first two leave askedPrice unset.
    const record = this.job() ?? this.jobRequest();
    if (isNotEmpty(record?.quote)) return record.quote;
    // If a job is given, the stored quote is not used, since it may belong to another one.
    const stored = record ? null : this.utilitiesService.getRecord<Quote>('quote');
    if (isNotEmpty(stored)) {
      // Removed as soon as it is used, so that a later breakdown without inputs doesn't show it
      // again.
      this.utilitiesService.removeLocal('quote');
      return stored;
    }
    return this.askForQuote();
  }

  private async askForQuote(): Promise<Quote | null> {
    const of = this.subject().quoteOf;
    const quote = await answerOf(this.jobService.getQuote(of));
    // Keeps the question with its answer, so that approve can pass on both. If there is no answer,
    // the earlier value stays.
    if (quote) this.askedPrice = { of, quote };
    return quote;
  }

  /** Saves the receipt and closes. Returns null, since there is no quote to show. */
  private async saveReceipt(jobId: number): Promise<null> {
    const receipt = await answerOf(this.jobService.getQuotePdf({ jobId }));
    // The host may have closed the component during the download. Then nothing is saved and closed
    // is not emitted.
    if (!receipt || this.destroyRef.destroyed) return null;
    const { clientEnvironment } = this.constantsService.getAppConstants();
    // For job 7 in an environment called 'test', the file is named test_receipt_7.pdf.
    saveFile(receipt, `${clientEnvironment || 'vidadi'}_receipt_${jobId}.pdf`);
    // Set before closed is emitted, so the component already counts as busy when the host reacts.
    this.receiptSaved.set(true);
    this.closed.emit();
    return null;
  }

  /**
   * Leaves the approval itself to Visits and then reports it to the event tracking, whether it
   * succeeded or not. The outcome goes back to clickApprovePrice, which alone changes what is
   * shown.
   */
  private async approve(): Promise<VisitOutcome> {
    const approval = { type: APPROVAL_TYPE.ONLINE, name: fullName(this.user()) };
    const { request } = this.subject();
    const jobId = this.jobId() ?? 0;
    // If the host has given no complete visit, it is looked up by the id of the job. If none is
    // found, the approval fails before anything is sent or tracked.
    const shown = this.shownVisit() ?? (await this.visits.find({ jobId }, COMPONENT));
    if (!shown) return failed();
    // askedPrice is undefined if the quote came from the host or from the device, so there may be
    // no price to compare.
    const outcome = await this.visits.approvePrice(shown, approval, this.askedPrice);
    const isApproved = outcome.is === 'done';
    if (request) {
      // A copy with the new status, so the record of the host stays as it is.
      const body = { approval, jobRequest: { ...request, status: JOB_REQUEST_STATUS.NEW } };
      // A request is approved by updating it. The event type is replaced so that the tracking
      // counts this as an approval of a price.
      const asked = { ...this.jobService.updateJobRequest, eventType: USER_EVENT_TYPE.APPROVE_PRICE };
      this.track(isApproved, asked, body, codeOf(outcome));
    } else {
      this.track(isApproved, this.jobService.approvePrice, { approval, jobId }, codeOf(outcome));
    }
    return outcome;
  }
}
