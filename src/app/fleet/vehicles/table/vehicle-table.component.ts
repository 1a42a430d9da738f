import { Component, computed, inject, input, linkedSignal, model, output, signal } from '@angular/core';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import type { Vehicle } from '../../../core/records/vehicle';
import { contactDisplayName } from '../../../shared/pipes/contact-display-name.pipe';
import { PagerService } from '../../../shared/widgets/pager.service';
import { TakesFocusDirective } from '../../../shared/widgets/takes-focus.directive';
import type { Minion } from '../../fleet.service';
import { bitByBit } from '../../list/bit-by-bit';
import { CellDirective, HeadingDirective } from '../../list/cell.directive';
import type { Column } from '../../list/column';
import { HeadingsComponent } from '../../list/headings.component';
import { ListTableComponent } from '../../list/list-table.component';
import { areMarked, Marks } from '../../list/marks';
import type { Orders } from '../../list/order';
import { PageLinksComponent } from '../../list/page-links.component';
import { RowComponent } from '../../list/row.component';
import { TickBoxComponent } from '../../list/tick-box.component';
import { vehicleNameOf } from '../records/vehicle-columns';
import type { VehicleFilter } from '../records/vehicle-filter';
import type { VehicleGroup } from '../records/vehicle-groups';
import type { HealthColor, KnownHealth } from '../records/vehicle-health';
import { mileageText } from '../../../shared/vehicle/vehicle-mileage';
import { CellEditorComponent } from './cell-editor.component';
import { HealthFilterComponent } from './health-filter.component';
import { HealthMarkComponent } from './health-mark.component';

const PAGE_SIZE = 10;
const LONGEST_LABEL = 30;
const GROUPS_AT_ONCE = 3;

/**
 * A change of the selection. It applies to one vehicle, or else to all shown vehicles, optionally only those of one
 * employee.
 */
export interface Marking {
  readonly isMarked: boolean;
  readonly vehicle?: Vehicle;
  readonly employee?: Minion;
}

export interface EditedCell {
  readonly vehicle: Vehicle;
  readonly field: 'label' | 'mileage';
  readonly text: string;
}

/** Lists the vehicles of a fleet on a wide window, grouped by the employees that have them. */
@Component({
  selector: 'app-vehicle-table',
  imports: [
    CellDirective,
    CellEditorComponent,
    HeadingDirective,
    HeadingsComponent,
    HealthFilterComponent,
    HealthMarkComponent,
    ListTableComponent,
    PageLinksComponent,
    RowComponent,
    TakesFocusDirective,
    TickBoxComponent,
  ],
  templateUrl: './vehicle-table.component.html',
  styleUrl: './vehicle-table.component.scss',
})
export class VehicleTableComponent {
  private readonly pagerService = inject(PagerService);

  readonly groups = input.required<readonly VehicleGroup[]>();
  readonly marks = input.required<Marks>();
  readonly health = input.required<KnownHealth>();
  readonly healthCounts = input.required<Readonly<Record<HealthColor, number>>>();
  readonly columns = input.required<readonly Column<Vehicle>[]>();
  readonly isEditable = input(false);

  readonly orders = model.required<Orders>();
  readonly filter = model.required<VehicleFilter>();
  readonly marked = output<Marking>();
  readonly edited = output<EditedCell>();
  readonly healthOpened = output<Vehicle>();

  /** A new search begins on the first page. */
  protected readonly page = linkedSignal({ source: this.filter, computation: () => 1 });
  /** The open page of each employee's vehicles, by the employee's id. */
  private readonly vehiclePages = linkedSignal<VehicleFilter, ReadonlyMap<number, number>>({
    source: this.filter,
    computation: () => new Map(),
  });
  private readonly pageOfGroups = bitByBit(
    () => this.pagerService.pageOf(this.groups(), this.page(), PAGE_SIZE),
    GROUPS_AT_ONCE,
    this.page,
  );
  protected readonly shownGroups = computed(() =>
    this.pageOfGroups().map((group) => {
      const page = this.vehiclePages().get(group.employee?.id ?? 0) ?? 1;
      const onPage = this.pagerService.pageOf(group.shown, page, PAGE_SIZE);
      return { ...group, page, onPage };
    }),
  );
  protected readonly allShown = computed(() => this.groups().flatMap(({ shown }) => shown));

  /** The number of columns before the models. An employee's telephone number stands above them. */
  protected readonly columnsBeforePhone = computed(() =>
    this.columns().findIndex(({ key }) => key === 'model'),
  );

  /** The cell that is being edited. There is one at most. */
  protected readonly openCell = signal('');
  private readonly isEdited = signal(false);
  /**
   * When this changes, the table takes the focus if it would be lost: after a label has changed, a search may hide its
   * row with the pencil that was pressed.
   */
  protected readonly shownSinceEdit = computed(() => (this.isEdited() ? this.allShown() : null));

  protected readonly pageSize = PAGE_SIZE;
  protected readonly areMarked = areMarked;
  protected readonly nameOf = contactDisplayName;
  protected readonly vehicleNameOf = vehicleNameOf;
  protected readonly mileageText = mileageText;
  /** Only the outline: an `app-icon` in each of a hundred rows would be too slow. */
  protected readonly pencil = faPencil.icon[4];

  protected filterByHealth(health: readonly HealthColor[]): void {
    this.filter.update((filter) => ({ ...filter, health }));
  }

  protected openPage(group: VehicleGroup, page: number): void {
    this.vehiclePages.update((pages) => new Map(pages).set(group.employee?.id ?? 0, page));
  }

  protected save(vehicle: Vehicle, field: EditedCell['field'], text: string): void {
    // A quick second press arrives before the cell has closed.
    if (!this.openCell()) return;
    this.openCell.set('');
    this.isEdited.set(true);
    this.edited.emit({ vehicle, field, text });
  }

  protected shortLabel(label = ''): string {
    return label.length > LONGEST_LABEL ? `${label.slice(0, LONGEST_LABEL)}...` : label;
  }
}
