/*
 * Loads the completed jobs of a vehicle in one request, keeps them all and shows a growing first
 * part of them. The list grows by ten when the customer asks for more, or as far as needed to
 * include the selected job. Once that job's row has been rendered, an effect opens it and tells
 * the parent, which can then clear the selection. The order matters: the jobs arrive, the shown
 * count follows, the row is drawn, and only then can it be opened.
 */
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  OnInit,
  output,
  signal,
  untracked,
  viewChildren,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatAccordion } from '@angular/material/expansion';
import { RouterLink } from '@angular/router';
import { faClipboardList } from '@fortawesome/free-solid-svg-icons/faClipboardList';
import { JobComponent } from '../../appointments/job.component';
import { JOB_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { Job, withProviders } from '../../core/records/job';
import type { Vehicle } from '../../core/records/vehicle';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { withRecord } from '../../core/utilities/records';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { takeLostFocus } from '../../shared/widgets/takes-focus.directive';

const COMPONENT = 'service-report-list';
const PAGE_SIZE = 10;

/**
 * Gives the end of the page that holds the index: 9 gives 10, 10 gives 20, and -1, for a job that
 * isn't found, gives 0.
 */
const upToPageOf = (index: number) => (Math.floor(index / PAGE_SIZE) + 1) * PAGE_SIZE;

/** Lists the jobs that were done on a vehicle, each with its receipt, report and photos. */
@Component({
  selector: 'app-service-report-list',
  imports: [
    ErrorComponent,
    IconComponent,
    JobComponent,
    MatAccordion,
    MatButton,
    RouterLink,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './service-report-list.component.html',
  styleUrl: './service-report-list.component.scss',
  host: { class: 'stack' },
})
export class ServiceReportListComponent implements OnInit {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly injector = inject(Injector);
  private readonly rows = viewChildren(JobComponent);
  /**
   * The same rows in the same order, but as elements, which loadMoreJobs needs to find a header
   * inside a row.
   */
  private readonly elements = viewChildren(JobComponent, { read: ElementRef<HTMLElement> });

  readonly vehicle = input.required<Vehicle>();
  /** The job to open. */
  readonly selectedJobId = input<number | null>(null);
  /** That job has been opened. */
  readonly selectedJobCleared = output();

  protected readonly icons = { jobs: faClipboardList };
  protected readonly component = COMPONENT;
  protected readonly busy = signal(true);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly jobs = signal<readonly Job[]>([]);
  /** How many jobs are shown: as many as the customer asked for, and always as far as the selected one. */
  private readonly shownCount = linkedSignal<number, number>({
    source: () => this.jobs().findIndex(({ id }) => id === this.selectedJobId()),
    // The count never shrinks. A selected job at index 23 raises it from 10 to 30; when the
    // selection is cleared, the index becomes -1, and the larger of 30 and 0 keeps all rows in
    // place.
    computation: (index, former) => Math.max(former?.value ?? PAGE_SIZE, upToPageOf(index)),
  });
  protected readonly displayJobs = computed(() => this.jobs().slice(0, this.shownCount()));

  constructor() {
    afterRenderEffect(() => {
      // Reads the rows, their jobs and the selected id, so the effect runs again when one of them
      // changes. Until the wanted row is drawn, it finds nothing and waits.
      const selected = this.rows().find((row) => row.job().id === this.selectedJobId());
      if (!selected) return;
      // Without untracked, signals that openJob reads would become dependencies of this effect and
      // could make it open the job again.
      untracked(() => selected.openJob());
      // As long as the parent keeps the id, a later change of the rows opens the job again.
      this.selectedJobCleared.emit();
    });
  }

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.busy.set(true);
    this.error.set(null);
    const body = { statuses: [JOB_STATUS.COMPLETE], vehicleId: this.vehicle().id };
    const { responseCode, jobs, providers } = await replyOf(this.userService.getAllJobs(body));
    // Both tracking calls share these arguments. The const assertion keeps them a tuple, which can
    // be spread into parameters.
    const outcome = [
      { ...this.userService.getAllJobs, eventType: USER_EVENT_TYPE.FIND_JOBS },
      body,
      responseCode,
    ] as const;
    if (responseCode === RESPONSE_CODE.SUCCESS) {
      this.jobs.set(withProviders(jobs, providers));
      this.eventTrackingService.trackSuccessEvent(COMPONENT, 'success', ...outcome);
    } else {
      // Jobs from an earlier load are left in place.
      this.error.set({ header: 'Uh oh!', message: 'Error getting jobs, please try again.' });
      this.eventTrackingService.trackErrorEvent(COMPONENT, 'error', ...outcome);
    }
    this.busy.set(false);
  }

  protected showRated(job: Job): void {
    this.jobs.update((all) => withRecord(all, job));
  }

  protected loadMoreJobs(): void {
    // The number of rows shown so far is also the index of the first new one: with 10 rows, the
    // eleventh is at index 10.
    const { length } = this.displayJobs();
    // The count may pass the number of jobs, as slice stops at the end: a count of 30 shows 23
    // jobs if there are no more.
    this.shownCount.update((count) => count + PAGE_SIZE);
    // The button disappears with the end of the list.
    const firstNew = () =>
      this.elements().at(length)?.nativeElement.querySelector('mat-expansion-panel-header') ?? null;
    // The new rows exist only after the next render, so their header is looked up there. The
    // injector is passed because a click handler runs outside an injection context.
    afterNextRender({ read: () => takeLostFocus(firstNew()) }, { injector: this.injector });
  }
}
