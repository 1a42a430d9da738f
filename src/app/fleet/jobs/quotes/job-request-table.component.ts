/*
 * Shows quotes in a visit table and leaves loading and acting on them to its parent. The parent
 * passes in the quotes, the column keys and the user. `filter` and `selectedIds` are two-way
 * models, so both sides can change them, and the two outputs hand a single quote back to the
 * parent.
 */
import { booleanAttribute, Component, computed, input, model, output } from '@angular/core';
import { isPendingApproval, isPricing, isReadyToSchedule } from '../../../core/jobs/job-request-state';
import type { JobRequest } from '../../../core/records/job';
import type { UserData } from '../../../core/records/user-data';
import { CellDirective } from '../../list/cell.directive';
import { textOf } from '../../list/column';
import { dateCreated, dateText, VISIT_COLUMNS, VisitColumn } from '../table/visit-list';
import { VisitTableComponent } from '../table/visit-table.component';
import { maySchedule } from './quote-tabs';

/**
 * The order here is the order on screen: id and creation date come first and the status last,
 * around the shared visit columns.
 */
const COLUMNS: readonly VisitColumn[] = [
  { key: 'id', name: 'Quote Id', value: ({ id }) => id, breaks: 'nowhere' },
  {
    key: 'dateCreated',
    name: 'Date Created',
    value: dateCreated,
    text: (quote) => dateText(dateCreated(quote)),
  },
  ...VISIT_COLUMNS,
  { key: 'status', name: 'Status' },
];

/** A table of a fleet's quotes, with their prices and what each is waiting for. */
@Component({
  selector: 'app-job-request-table',
  imports: [CellDirective, VisitTableComponent],
  templateUrl: './job-request-table.component.html',
  styles: `
    .chip {
      border: 0;
    }

    button.chip {
      min-height: 32px;
      padding-inline: 14px;
      background: var(--vidadi-success);
      color: var(--mat-sys-on-primary);
      cursor: pointer;
    }
  `,
})
export class JobRequestTableComponent {
  readonly jobRequests = input.required<readonly JobRequest[]>();
  /** The columns to show, in the table's own order. */
  readonly displayedColumns = input.required<readonly VisitColumn['key'][]>();
  /**
   * The user who looks at the table. Whether a quote waits for this user or for somebody else is worded differently.
   */
  readonly userData = input<UserData>({});
  readonly whole = input(false, { transform: booleanAttribute });
  readonly filter = model('');
  /**
   * Undefined unless the parent binds a set. Replace the set instead of changing it in place,
   * since a signal notifies its readers only of a new object.
   */
  readonly selectedIds = model<ReadonlySet<number>>();
  readonly openPriceBreakdownModal = output<JobRequest>();
  readonly initBookerComponent = output<JobRequest>();

  /**
   * Filters `COLUMNS` instead of mapping the keys, so ['status', 'id'] still gives the id first,
   * and a repeated key adds no second column.
   */
  protected readonly columns = computed(() =>
    COLUMNS.filter(({ key }) => this.displayedColumns().includes(key)),
  );

  /**
   * Taken from all columns, not from `columns`, so it stays the same whatever `displayedColumns`
   * holds.
   */
  protected readonly nameColumns = COLUMNS.filter(
    ({ key }) => key === 'userDisplayName' || key === 'approvalName',
  );
  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly textOf = textOf;
  protected readonly isPricing = isPricing;
  protected readonly isPendingApproval = isPendingApproval;
  protected readonly isReadyToSchedule = isReadyToSchedule;
  protected readonly maySchedule = maySchedule;
}
