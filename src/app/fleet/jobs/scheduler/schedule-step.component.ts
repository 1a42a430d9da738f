/*
 * Shows the groups and passes the user's choices for the open one to the scheduler service. The
 * step keeps no state of its own: the open group and its times are read from the service's
 * signals, and a time picked in the calendar dialog goes back through chooseTime. Whenever another
 * group opens, its entry is scrolled into view.
 */
import { DatePipe } from '@angular/common';
import { afterRenderEffect, Component, computed, ElementRef, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import type { JobRequest } from '../../../core/records/job';
import { openPriceBreakdown } from '../../../price/price-breakdown-dialog';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../../shared/widgets/takes-focus.directive';
import { JobRequestTableComponent } from '../quotes/job-request-table.component';
import { BulkSchedulerService } from './bulk-scheduler.service';
import { openCustomDateTime } from './custom-date-time-selector.component';

/** Lists the groups of quotes, and lets the user schedule the open one. */
@Component({
  selector: 'app-schedule-step',
  imports: [DatePipe, IconComponent, JobRequestTableComponent, MatButton, TakesFocusDirective],
  templateUrl: './schedule-step.component.html',
  styleUrl: './schedule-step.component.scss',
})
export class ScheduleStepComponent {
  private readonly modal = inject(VidadiModalService);
  protected readonly scheduler = inject(BulkSchedulerService);

  protected readonly group = this.scheduler.selectedAppointmentGroup;
  /** The earliest times, and a time that was picked in the calendar. */
  protected readonly times = computed(() => {
    // The set drops a picked time that is among the earliest anyway. Times 9, 10, 11 and 13 with
    // 13 picked give 9, 10, 11, 13. With 10 picked, the list is 9, 10, 11. Without an open group
    // it is empty.
    const { times = [], customStartDate } = this.group() ?? {};
    return [...new Set([...times.slice(0, 3), ...(customStartDate ? [customStartDate] : [])])];
  });

  protected readonly columns = ['id', 'vehicleLabel', 'vehicleDisplayName'] as const;
  protected readonly icons = { scheduled: faCircleCheck };

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Runs after rendering, when the entry of the open group is in the page. With "nearest", an
    // entry that is already visible doesn't move. Without an open group no element matches, and
    // nothing happens.
    afterRenderEffect(() => {
      const id = this.group()?.id;
      element.querySelector(`#appointmentGroup-${id}`)?.scrollIntoView({ block: 'nearest' });
    });
  }

  protected async openCustomDateTime(): Promise<void> {
    const group = this.group();
    // This calls the imported function, not the method of the same name, which would need "this".
    const time = group && (await openCustomDateTime(this.modal, group));
    // Another group may be open by the time the dialog closes, and the time must not go to that
    // one. Ids are compared because a change replaces the group's object.
    if (time && this.group()?.id === group.id) this.scheduler.chooseTime(time);
  }

  protected async openPriceBreakdownModal(job: JobRequest): Promise<void> {
    await openPriceBreakdown(this.modal, { job, hideApprovals: true });
  }
}
