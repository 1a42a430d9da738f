/*
 * Presents appointments in a table and decides which actions each one offers. It changes nothing
 * itself: the rows, columns and user come in as inputs, and a chosen action leaves as an output
 * with its visit, for the parent to open the dialog. A row may be a job or a request that has no
 * technician yet, so the checks here first tell the two apart.
 */
import { DatePipe } from '@angular/common';
import { Component, input, model, output, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { RouterLink } from '@angular/router';
import { faArrowRight } from '@fortawesome/free-solid-svg-icons/faArrowRight';
import { faCamera } from '@fortawesome/free-solid-svg-icons/faCamera';
import { faChevronDown } from '@fortawesome/free-solid-svg-icons/faChevronDown';
import { faChevronUp } from '@fortawesome/free-solid-svg-icons/faChevronUp';
import { faClipboardList } from '@fortawesome/free-solid-svg-icons/faClipboardList';
import { faFileInvoiceDollar } from '@fortawesome/free-solid-svg-icons/faFileInvoiceDollar';
import { faFilePdf } from '@fortawesome/free-solid-svg-icons/faFilePdf';
import { faMapLocationDot } from '@fortawesome/free-solid-svg-icons/faMapLocationDot';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import { faScrewdriverWrench } from '@fortawesome/free-solid-svg-icons/faScrewdriverWrench';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import {
  getFriendlyCityName,
  isActive,
  isJob,
  isPast,
  isUpcoming,
  Job,
  startOf,
  Visit,
} from '../../../core/records/job';
import type { UserData } from '../../../core/records/user-data';
import { ActionableNotificationComponent } from '../../../shared/messages/actionable-notification.component';
import { SchedulingWindowPipe } from '../../../shared/pipes/scheduling-window.pipe';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { CellDirective } from '../../list/cell.directive';
import { keyOf, VisitColumn } from '../table/visit-list';
import { VisitTableComponent } from '../table/visit-table.component';

/** A table of a fleet's appointments. Each one has a menu with its actions. */
@Component({
  selector: 'app-job-table',
  imports: [
    ActionableNotificationComponent,
    CellDirective,
    DatePipe,
    IconComponent,
    MatIconButton,
    MatMenu,
    MatMenuContent,
    MatMenuItem,
    MatMenuTrigger,
    RouterLink,
    SchedulingWindowPipe,
    VisitTableComponent,
  ],
  templateUrl: './job-table.component.html',
})
export class JobTableComponent {
  readonly jobs = input.required<readonly Visit[]>();
  readonly displayedColumns = input.required<readonly VisitColumn[]>();
  readonly user = input.required<UserData>();
  /**
   * A model rather than an input, because the search text is bound in both directions: the parent
   * holds it and can clear it, for example on a change of tab.
   */
  readonly filter = model('');
  readonly openPriceBreakdownModal = output<Visit>();
  readonly openPhotosModal = output<Visit>();
  readonly openProviderModal = output<Visit>();
  readonly openServiceReportModal = output<Visit>();
  /**
   * Carries a Job, unlike the other outputs, since a map needs a technician to follow and a
   * request has none.
   */
  readonly openMechanicMapModal = output<Job>();
  readonly openCancelJobModal = output<Visit>();

  /** The key of the appointment whose menu is open. */
  protected readonly menuOpened = signal('');

  /**
   * A template can reach only members of its class, so the imported functions are made available
   * as fields.
   */
  protected readonly isJob = isJob;
  protected readonly isActive = isActive;
  protected readonly isPast = isPast;
  protected readonly isUpcoming = isUpcoming;
  protected readonly startOf = startOf;
  protected readonly cityOf = getFriendlyCityName;
  protected readonly keyOf = keyOf;
  protected readonly icons = {
    closed: faChevronDown,
    open: faChevronUp,
    price: faFileInvoiceDollar,
    receipt: faFilePdf,
    report: faClipboardList,
    photos: faCamera,
    technician: faScrewdriverWrench,
    map: faMapLocationDot,
    change: faPencil,
    cancel: faXmark,
    go: faArrowRight,
  };

  /** Whether somebody has to approve the price, because it has changed since the booking. */
  protected needsApproval(visit: Visit): boolean {
    // Requests and past jobs are ruled out whatever their approved field says. A missing approved
    // field counts as not approved. Once the parent's service sets it to true after an approval,
    // this turns false and the row follows.
    return isJob(visit) && !visit.approved && !isPast(visit);
  }

  /**
   * Returns the address on which the user can change the appointment, or null. Masters don't change their employees'
   * appointments.
   */
  protected changePath(visit: Visit): string | null {
    // Comes first so that it holds for requests as well as jobs. For user 12, a visit with
    // masterUserId 12 gives null. Otherwise request 640 gives /appointments/pending/change/640,
    // and job 501 gives /appointments/501/change while it is upcoming and null afterwards.
    if (visit.masterUserId === this.user().id) return null;
    if (!isJob(visit)) return `/appointments/pending/change/${visit.id}`;
    return isUpcoming(visit) ? `/appointments/${visit.id}/change` : null;
  }
}
