/*
 * Loads a job and its photos side by side, splits the job into vehicles and hands each one to a
 * vehicle report. The spinner stays until the job has loaded and the first wait for photos is
 * over. A null result of either request becomes an error message with a retry, and missing photos
 * alone don't hide the report. Printing first opens everything, and starts only after that has
 * been rendered.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  resource,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faPrint } from '@fortawesome/free-solid-svg-icons/faPrint';
import { PHOTO_TYPE } from '../../core/constants/jobs';
import { JobService } from '../../core/jobs/job.service';
import { answerOf } from '../../core/requests/reply-of';
import { withPatience } from '../../platform/patience';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { describePage } from '../../shared/page-description';
import { PhotoService } from '../../shared/photos/photo.service';
import { PrintService } from '../../shared/printing/print.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { ShownStatuses } from './inspection-checklist.component';
import { vehicleReports } from './vehicle-report';
import { VehicleReportComponent } from './vehicle-report.component';

const COMPONENT = 'service-history';

/**
 * Shows what was done and found in a finished job, vehicle by vehicle. A projected title stays at the top while the
 * report scrolls.
 */
@Component({
  selector: 'app-service-report',
  imports: [
    ErrorComponent,
    IconComponent,
    HideInAppDirective,
    MatButton,
    TryAgainComponent,
    VehicleReportComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    <h1 class="print-title">Service Report</h1>
    <!-- Not a <header>, which in a dialog would count as the page's. -->
    <div class="page-heading hide-on-print">
      <ng-content />
      @if (!busy()) {
        <button hideInApp matButton="outlined" type="button" class="compact" (click)="print()">
          <app-icon [icon]="icons.print" />
          Print
        </button>
      }
    </div>
    @if (errorMessage(); as message) {
      <app-error [errorMessage]="message">
        <app-try-again (pressed)="load()" />
      </app-error>
    }
    @if (busy()) {
      <app-vidadi-spinner diameter="90" />
    }
    @if (!busy() && job(); as job) {
      @for (vehicle of vehicles(); track $index) {
        <app-vehicle-report
          [job]="job"
          [vehicle]="vehicle"
          [photos]="photos()"
          [printPage]="showsAll()"
          [(shownStatuses)]="shownStatuses"
          (closeServiceReportEvent)="closeServiceReportEvent.emit()"
        />
      }
    }
  `,
  styleUrl: './service-report.component.scss',
  host: { class: 'stack page-ground' },
})
export class ServiceReportComponent {
  private readonly jobService = inject(JobService);
  private readonly photoService = inject(PhotoService);
  private readonly printService = inject(PrintService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly jobId = input.required<number | null>();
  /** Opens all services, so that their details are printed, too. */
  readonly printPage = input(false);
  readonly closeServiceReportEvent = output();

  protected readonly icons = { print: faPrint };

  /**
   * The value is undefined before the first answer and null if the answer holds no job.
   * errorMessage relies on this difference.
   */
  private readonly jobRequest = resource({
    // The id is wrapped in an object because a resource whose params are undefined doesn't run its
    // loader. A null id therefore still sends the request.
    params: () => ({ jobId: this.jobId() }),
    loader: async ({ params }) =>
      (await answerOf(this.jobService.getJob(params, COMPONENT)))?.jobs?.[0] ?? null,
  });
  private readonly photoRequest = resource({
    params: () => ({ jobId: this.jobId() ?? undefined, includeUserSubmitted: true }),
    loader: ({ params }) => {
      const photos = this.photoService.fetchPhotos(params, COMPONENT);
      // The flag is cleared however the wait ends. Nothing sets it back to true, so a later reload
      // of the photos leaves the report on screen instead of bringing back the spinner.
      void withPatience(photos).finally(() => this.awaitsPhotos.set(false));
      return photos;
    },
  });
  /** The report waits for its photos unless they take long: late photos would push away what stands below. */
  private readonly awaitsPhotos = signal(true);

  protected readonly busy = computed(() => this.jobRequest.isLoading() || this.awaitsPhotos());
  protected readonly job = computed(() => this.jobRequest.value() ?? null);
  protected readonly vehicles = computed(() => {
    const job = this.job();
    return job ? vehicleReports(job) : [];
  });
  /**
   * Photos of other types are fetched as well but dropped here. Until the photos arrive the list
   * is empty, so the report can be shown without them.
   */
  protected readonly photos = computed(() =>
    (this.photoRequest.value() ?? []).filter(({ photoType }) => photoType === PHOTO_TYPE.CHECKLIST),
  );
  /**
   * The job comes first, in the same order as in load, so the message names the request that the
   * retry will repeat. An empty text hides the error.
   */
  protected readonly errorMessage = computed(() => {
    if (this.jobRequest.value() === null) return 'Uh oh! There was a problem.';
    if (this.photoRequest.value() === null)
      return 'Uh oh! We had trouble getting photos for the job. Please try again.';
    return '';
  });

  /**
   * All vehicle reports are bound to this one signal, so a status hidden for one vehicle is hidden
   * for the others too. Points rated "na" start hidden.
   */
  protected readonly shownStatuses = signal<ShownStatuses>({ good: true, bad: true, ugly: true, na: false });
  /**
   * Follows the printPage input but can also be set by print. It then stays true until the input
   * changes.
   */
  protected readonly showsAll = linkedSignal(this.printPage);

  constructor() {
    describePage('Vidadi - Service Reports');
  }

  /** Loads what is missing. */
  protected load(): void {
    // If both requests ended in null, the first press loads the job. The photo message then
    // appears, and a second press loads the photos.
    const request = this.job() ? this.photoRequest : this.jobRequest;
    request.reload();
  }

  protected print(): void {
    this.showsAll.set(true);
    // The signal has changed but the page has not, so printing at once would catch closed panels.
    // The injector is passed because a click handler runs outside an injection context.
    afterNextRender(() => void this.printService.print(this.element), { injector: this.injector });
  }
}
