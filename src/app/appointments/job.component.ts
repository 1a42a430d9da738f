/*
 * Shows a finished job in an expansion panel and loads its parts only on demand: photos when the
 * panel opens, the quote when the price breakdown is requested, the report when it is chosen.
 * Photos, quote and approval are written into the `job` model, so they reach the owner and are
 * there for later use. Problems with photos or the PDF go out through `errorEventEmitter`, while a
 * failed quote is only logged. Since the customer may leave during any wait, the code checks for
 * destruction before it updates the model or reports a failed request.
 */
import { DatePipe } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MatExpansionPanel,
  MatExpansionPanelContent,
  MatExpansionPanelHeader,
  MatExpansionPanelTitle,
} from '@angular/material/expansion';
import { faClipboardList } from '@fortawesome/free-solid-svg-icons/faClipboardList';
import { faFilePdf } from '@fortawesome/free-solid-svg-icons/faFilePdf';
import { firstValueFrom } from 'rxjs';
import { PHOTO_TYPE } from '../core/constants/jobs';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { USER_EVENT_TYPE } from '../core/constants/user-event-type';
import { JobService } from '../core/jobs/job.service';
import { PartnerService } from '../core/jobs/partner.service';
import { getServiceIds, Job, startOf } from '../core/records/job';
import type { Photo } from '../core/records/photo';
import type { Quote } from '../core/records/quote';
import type { ApiResponse } from '../core/requests/api-response';
import { replyOf } from '../core/requests/reply-of';
import { SETTINGS } from '../platform/settings';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { pageEvent } from '../core/tracking/page-event';
import { SAVED_ON_WEBSITE, saveFile } from '../core/utilities/pdf';
import { openServiceReportDialog } from './service-report-dialog';
import { openPriceBreakdown } from '../price/price-breakdown-dialog';
import type { ErrorRecord } from '../shared/errors/error-record';
import { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import { openJobPhotosDialog } from '../shared/photos/photos-dialog';
import { PhotoService } from '../shared/photos/photo.service';
import { ServiceFilterPipe } from '../shared/pipes/service-filter.pipe';
import { VidadiSpinnerComponent } from '../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../shared/widgets/icon.component';
import { ContactCardComponent } from './visit/contact-card.component';
import { ServiceSummaryComponent } from './visit/service-summary.component';
import { TechnicianCardComponent } from './visit/technician-card.component';
import { VisitTitleComponent } from './visit/visit-title.component';

/** Shows a job that was done: what it cost, who did it, its receipt, its report and its photos. */
@Component({
  selector: 'app-job',
  imports: [
    ContactCardComponent,
    DatePipe,
    IconComponent,
    MatButton,
    MatExpansionPanel,
    MatExpansionPanelContent,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
    ServiceFilterPipe,
    ServiceSummaryComponent,
    TechnicianCardComponent,
    VidadiSpinnerComponent,
    VisitTitleComponent,
  ],
  templateUrl: './job.component.html',
  styleUrls: ['./visit/panel.scss', './visit/visit-body.scss', './job.component.scss'],
})
export class JobComponent {
  private readonly jobService = inject(JobService);
  private readonly photoService = inject(PhotoService);
  private readonly partnerService = inject(PartnerService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly settings = inject(SETTINGS);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Reading a required view child before the view exists throws, so `openJob` may be called only
   * once the component has been rendered.
   */
  private readonly panel = viewChild.required(MatExpansionPanel);

  /** Bind this in both directions: the component adds what it loads for the job, such as photos. */
  readonly job = model.required<Job>();
  /** In the list of appointments the title shows the time and the vehicle, and not the services. */
  readonly pastJob = input(false, { transform: booleanAttribute });
  /** The name, in the event log, of the list that contains the job. */
  readonly componentContext = input('');
  /** Shows less, for the page for older browsers. */
  readonly reduced = input(false);
  readonly expanded = input(false);
  readonly errorEventEmitter = output<ErrorRecord>();

  protected readonly icons = { receipt: faFilePdf, report: faClipboardList };
  protected readonly start = computed(() => startOf(this.job()));
  /**
   * Services named A and B give 'A, B'; a job without services gives an empty string.
   */
  protected readonly servicesNames = computed(() =>
    (this.job().services ?? []).map(({ name }) => name).join(', '),
  );
  protected readonly isPartnerSpecial = computed(() => this.partnerService.isPartnerSpecial(this.job()));
  /**
   * True while a quote is under way, and also the lock that keeps a second click from asking
   * again.
   */
  protected readonly fetchingQuote = signal(false);
  protected readonly showDownloadSpinner = signal(false);

  /** Opens the panel of a job that was chosen elsewhere, and brings it into view. */
  openJob(): void {
    this.panel().open();
    // A panel that has just been created opens without an animation, so there is no end of an animation to wait for.
    const show = () => this.element.scrollIntoView({ behavior: 'smooth' });
    // Scrolling waits for the render, when the opened panel has its place in the layout. The
    // injector is passed because `openJob` is called outside an injection context, where
    // `afterNextRender` would throw.
    afterNextRender({ read: show }, { injector: this.injector });
  }

  protected panelOpened(): void {
    // An empty array is truthy and counts as loaded; only a missing list leads to a request.
    if (!this.job().photos) void this.loadPhotos();
  }

  protected async openPriceBreakdownModal(): Promise<void> {
    if (this.fetchingQuote()) return;
    this.fetchingQuote.set(true);
    const quote = await this.getQuote();
    // Released before the dialog opens, so the lock covers the request and not the time the
    // customer spends reading. Setting a plain signal is possible even after destruction, unlike
    // updating the model below.
    this.fetchingQuote.set(false);
    if (this.destroyRef.destroyed) return;
    // After a failed request `quote` is undefined. That replaces any earlier quote, and the dialog
    // opens all the same.
    this.job.update((job) => ({ ...job, quote }));
    // Reads the job again after the update, so the dialog receives it together with the new quote.
    const isApproved = await openPriceBreakdown(this.modal, { job: this.job() });
    // The dialog may stay open for long, so destruction is checked a second time before the
    // approval is stored.
    if (isApproved && !this.destroyRef.destroyed) this.job.update((job) => ({ ...job, approved: true }));
  }

  protected openServiceReport(): void {
    // The PDF is fetched only if the partner test holds and the page isn't the reduced one. In all
    // other cases the dialog opens, and it needs no more than the job's id.
    if (this.partnerService.isRavevav(this.job()) && !this.reduced()) void this.getPdf();
    else void openServiceReportDialog(this.modal, this.job().id);
  }

  /**
   * Afterwards it calls `loadPhotos` directly, because `panelOpened` would skip the request for a
   * job that already has photos.
   */
  protected async openPhotosModal(photo: Photo): Promise<void> {
    await openJobPhotosDialog(this.modal, this.job(), photo);
    // The customer may have added or deleted photos.
    if (!this.destroyRef.destroyed) await this.loadPhotos();
  }

  private async loadPhotos(): Promise<void> {
    const search = { jobId: this.job().id, includeUserSubmitted: true };
    const photos = await this.photoService.fetchPhotos(search, 'jobs');
    if (this.destroyRef.destroyed) return;
    // No list at all means that the request failed, whereas an empty list is a valid answer. The
    // job keeps the photos it had.
    if (!photos) {
      const message = 'Uh oh! We had trouble getting job photos. Please try again.';
      return this.errorEventEmitter.emit({ message, appearsByItself: true });
    }
    // If there are no photos, the next opening asks for them again: the technician may still be uploading them.
    const general = photos.filter(({ photoType }) => photoType === PHOTO_TYPE.GENERAL);
    // Whether to ask again depends on all photos, not on the general ones. Three photos with one
    // general store a list of one; three with none general store an empty list, which isn't
    // requested again; no photos at all store undefined.
    this.job.update((job) => ({ ...job, photos: photos.length > 0 ? general : undefined }));
  }

  /**
   * Logs a failure itself and returns undefined, so the caller needs no error handling for a
   * refused quote.
   */
  private async getQuote(): Promise<Quote | undefined> {
    const body = { jobId: this.job().id, serviceIds: getServiceIds(this.job()) };
    const reply = await replyOf(this.jobService.getQuote(body));
    if (reply.responseCode === RESPONSE_CODE.SUCCESS) return reply as Quote;
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.PAGE_LOAD, 'JobComponent', 'error', this.jobService.getQuote, body),
    );
    return undefined;
  }

  /** Opens the report of the partner who inspected a used car. */
  private async getPdf(): Promise<void> {
    // Inside the app nothing is requested; the customer gets a message instead of a file.
    if (this.settings.app) return this.errorEventEmitter.emit({ message: SAVED_ON_WEBSITE });
    const { id: jobId, vehicleId, userId } = this.job();
    const body = { jobId, vehicleId, userId, retrievePdf: true };
    // Names the request for the event log, the same for success and failure. `as const` makes it a
    // tuple, so that it can be spread into separate, typed arguments.
    const outcome = [this.jobService.getServiceReports, body] as const;
    this.showDownloadSpinner.set(true);
    try {
      // `firstValueFrom` rejects if the request fails or ends without a value. Saving happens
      // inside the `try` as well, so success is logged only after `saveFile` has returned.
      saveFile(await firstValueFrom(this.jobService.getServiceReports(body)), `report_${jobId}.pdf`);
      this.eventTrackingService.trackSuccessEvent(this.componentContext(), 'success', ...outcome);
    } catch (failure) {
      // An error that didn't come from the backend may have no response code; it is then logged as
      // undefined.
      const { responseCode } = failure as Partial<ApiResponse>;
      this.eventTrackingService.trackErrorEvent(this.componentContext(), 'error', ...outcome, responseCode);
      // The failure is logged even if the customer has left, but emitting on a destroyed component
      // would throw. The empty record carries no message of its own.
      if (!this.destroyRef.destroyed) this.errorEventEmitter.emit({});
    }
    // Reached after success and failure alike, since the `catch` above doesn't throw the error
    // again.
    this.showDownloadSpinner.set(false);
  }
}
