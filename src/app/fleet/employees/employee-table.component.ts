/*
 * Shows one page of a fleet's employees as table rows and moves the keyboard focus when a row's
 * fields appear or go. The employees, marks and columns come in as inputs, the order, page and
 * edit are two-way models, and the outputs tell the parent about marking and opening, so this
 * class keeps no list of its own. A change of `edit` reaches the rows through `fieldsOf` and the
 * focus through the effect in the constructor. `save` hands the same fields to the signal form,
 * whose submit action was set where the form was made.
 */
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
import { FieldTree, FormField, submit } from '@angular/forms/signals';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { showErrors } from '../../shared/forms/show-errors';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import { contactDisplayName } from '../../shared/pipes/contact-display-name.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PagerService } from '../../shared/widgets/pager.service';
import type { Minion } from '../fleet.service';
import { CellDirective } from '../list/cell.directive';
import { Column, textOf } from '../list/column';
import { HeadingsComponent } from '../list/headings.component';
import { ListTableComponent } from '../list/list-table.component';
import { areMarked, Marks } from '../list/marks';
import type { Orders } from '../list/order';
import { PageLinksComponent } from '../list/page-links.component';
import { RowComponent } from '../list/row.component';
import { TickBoxComponent } from '../list/tick-box.component';
import type { EmployeeDetails, EmployeeEdit } from './employee-details';
import { DetailFieldComponent } from './detail-field.component';
import { detailColumns, PAGE_SIZE } from './employee-list';

/** Lists the employees of a fleet on a wide window. */
@Component({
  selector: 'app-employee-table',
  imports: [
    CellDirective,
    CellPhoneComponent,
    DetailFieldComponent,
    FormField,
    HeadingsComponent,
    IconComponent,
    ListTableComponent,
    PageLinksComponent,
    RowComponent,
    TickBoxComponent,
  ],
  templateUrl: './employee-table.component.html',
  styleUrl: './employee-table.component.scss',
})
export class EmployeeTableComponent {
  private readonly pagerService = inject(PagerService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The employees that match the search, in the order to show. */
  readonly employees = input.required<readonly Minion[]>();
  /** The number of all employees, including those that the search hides. */
  readonly total = input.required<number>();
  readonly marks = input.required<Marks>();
  /** The ids of employees who can be removed, and therefore selected. */
  readonly removable = input.required<ReadonlySet<number>>();
  readonly isEditable = input(false);
  readonly columns = input.required<readonly Column<Minion>[]>();

  readonly orders = model.required<Orders>();
  readonly page = model.required<number>();
  readonly edit = model.required<EmployeeEdit | null>();
  readonly marked = output<{ readonly employees: readonly Minion[]; readonly isMarked: boolean }>();
  readonly opened = output<Minion>();
  readonly paymentsOpened = output<Minion>();

  /**
   * Reads both the list and the page, so a new search result or a page change cuts the rows
   * afresh.
   */
  protected readonly onPage = computed(() =>
    this.pagerService.pageOf(this.employees(), this.page(), PAGE_SIZE),
  );
  /**
   * Taken from every employee that matches the search, not just those on the page. With 30 matches
   * of which 28 are removable, `allTicked` looks at 28 records, although a page holds 25.
   */
  protected readonly markable = computed(() => this.employees().filter(({ id }) => this.removable().has(id)));
  protected readonly allTicked = computed(() => areMarked(this.markable(), this.marks()));

  protected readonly pageSize = PAGE_SIZE;
  protected readonly nameOf = contactDisplayName;
  protected readonly textOf = textOf;
  protected readonly textColumns = detailColumns.filter((column) => column.key !== 'phone');
  protected readonly icons = { edit: faPencil, card: faCreditCard, save: faCheck, cancel: faXmark };

  constructor() {
    // When the fields appear or disappear, the focus would otherwise be lost.
    let former: EmployeeEdit | null = null;
    // The first run finds no edit and no former one, so a fresh table takes no focus. Going from
    // employee 4 straight to employee 9 focuses the name field of 9; only closing the fields
    // altogether leads back to the former row.
    effect(() => {
      const edit = this.edit();
      if (edit) this.focus(() => edit.fields.fullName().focusBoundControl());
      else if (former) this.returnTo(former.employee);
      former = edit;
    });
  }

  /**
   * Only the row whose id equals that of the edited employee gets fields. The others get null.
   */
  protected fieldsOf({ id }: Minion): FieldTree<EmployeeDetails> | null {
    const edit = this.edit();
    return edit?.employee.id === id ? edit.fields : null;
  }

  protected save(fields: FieldTree<EmployeeDetails>): void {
    if (fields().invalid()) showErrors(fields);
    else void submit(fields);
  }

  private returnTo({ id }: Minion): void {
    this.focus(() => {
      const { activeElement, body } = this.element.ownerDocument;
      // Focus falls to the body when the focused element is removed. If it is anywhere else, the
      // user has moved on and keeps it. The row may also have left the page, in which case nothing
      // is focused.
      if (activeElement === body) this.element.querySelector<HTMLElement>(`#edit-${id}`)?.focus();
    });
  }

  private focus(write: () => void): void {
    // The injector is passed because the effect's callback runs outside an injection context.
    // Waiting for the render matters since the element to focus is not in the DOM before it.
    afterNextRender({ write }, { injector: this.injector });
  }
}
