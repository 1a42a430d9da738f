import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
} from '@angular/core';
import { faCreditCard, faPencil } from '@fortawesome/free-solid-svg-icons';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PagerService } from '../../shared/widgets/pager.service';
import type { Minion } from '../fleet.service';
import { areMarked, Marks } from '../list/marks';
import { PageLinksComponent } from '../list/page-links.component';
import { SortHeaderComponent } from '../list/sort-header.component';
import { TickBoxComponent } from '../list/tick-box.component';
import { EmployeeDetails, detailsOf } from './employee-details';
import { EmployeeEditorComponent } from './employee-editor.component';
import { EmployeeColumn, EmployeeOrder, pressColumn } from './employee-list';
import { PAGE_SIZE } from './employee-paging';

/** Whose details are being changed, and how they stand. */
export interface EmployeeEdit {
  readonly employee: Minion;
  readonly details: EmployeeDetails;
  readonly isBusy?: boolean;
}

/** The employees of a fleet on a wide window. */
@Component({
  selector: 'app-employee-table',
  imports: [
    EmployeeEditorComponent,
    IconComponent,
    PageLinksComponent,
    SortHeaderComponent,
    TickBoxComponent,
  ],
  templateUrl: './employee-table.component.html',
  styleUrls: ['../list/dense-table.scss', './employee-table.component.scss'],
})
export class EmployeeTableComponent {
  private readonly pagerService = inject(PagerService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Those who were searched for, in their order. */
  readonly employees = input.required<readonly Minion[]>();
  /** How many there are without a search. */
  readonly total = input.required<number>();
  readonly marks = input.required<Marks>();
  /** Ids of those who can be removed, and so be marked. */
  readonly removable = input.required<ReadonlySet<number>>();
  readonly isEditable = input(false);
  /** Employees of an organisation have neither a zip nor a card of their own. */
  readonly isOrganization = input(false);

  readonly orders = model.required<readonly EmployeeOrder[]>();
  readonly page = model.required<number>();
  readonly edit = model.required<EmployeeEdit | null>();
  readonly marked = output<{ readonly employees: readonly Minion[]; readonly isMarked: boolean }>();
  readonly saved = output();
  readonly paymentsOpened = output<Minion>();

  protected readonly columns = computed<readonly { key: EmployeeColumn; name: string }[]>(() => [
    { key: 'name', name: 'Name' },
    ...(this.isOrganization() ? [] : [{ key: 'zip' as const, name: 'Zip' }]),
    { key: 'phone', name: 'Phone' },
    { key: 'email', name: 'Email' },
  ]);
  protected readonly onPage = computed(() =>
    this.pagerService.pageOf(this.employees(), this.page(), PAGE_SIZE),
  );
  protected readonly markable = computed(() => this.employees().filter(({ id }) => this.removable().has(id)));
  protected readonly allTicked = computed(() => areMarked(this.markable(), this.marks()));

  protected readonly pageSize = PAGE_SIZE;
  protected readonly fullName = fullName;
  protected readonly icons = { edit: faPencil, card: faCreditCard };

  constructor() {
    // The editor takes the focus with it when it goes.
    let edited = 0;
    effect(() => {
      const id = this.edit()?.employee.id ?? 0;
      if (edited && !id) this.returnTo(edited);
      edited = id;
    });
  }

  protected press(column: EmployeeColumn): void {
    this.orders.update((orders) => pressColumn(orders, column));
  }

  protected editEmployee(employee: Minion): void {
    this.edit.set({ employee, details: detailsOf(employee) });
  }

  protected changeDetails(details: EmployeeDetails): void {
    this.edit.update((edit) => edit && { ...edit, details });
  }

  private returnTo(employeeId: number): void {
    const focus = () => {
      const { activeElement, body } = this.element.ownerDocument;
      if (activeElement === body) this.element.querySelector<HTMLElement>(`#edit-${employeeId}`)?.focus();
    };
    afterNextRender(focus, { injector: this.injector });
  }
}
