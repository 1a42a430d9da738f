/*
 * Turns the answered rows of an upload into a paged table. The rows belong to
 * `BulkVehicleService`: this class holds only the page and its size, and writes ticks and open
 * editors back through `change`. Data runs one way through computed signals: the rows are sorted
 * if failures are wanted first, cut to a page, released in portions and then described as entries
 * with the flags for display. A change in the service therefore reaches the table without a call
 * from here.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import { BULK_VEHICLE_TABLE } from '../../core/constants/fleet';
import type { Vehicle } from '../../core/records/vehicle';
import { DrivetrainPipe } from '../../shared/pipes/drivetrain.pipe';
import { TransmissionPipe } from '../../shared/pipes/transmission.pipe';
import { mileageText } from '../../shared/vehicle/vehicle-mileage';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PagerService } from '../../shared/widgets/pager.service';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { bitByBit } from '../list/bit-by-bit';
import { CellDirective } from '../list/cell.directive';
import type { Column } from '../list/column';
import { HeadingsComponent } from '../list/headings.component';
import { ListTableComponent } from '../list/list-table.component';
import { areMarked } from '../list/marks';
import { PageLinksComponent } from '../list/page-links.component';
import { PAGE_SIZES, PageSizeComponent } from '../list/page-size.component';
import { RowComponent } from '../list/row.component';
import { TickBoxComponent } from '../list/tick-box.component';
import { BulkVehicleRow, comparedFields, isMileageWrong, isMismatch, vehicleOf } from './bulk-vehicle-row';
import { BulkVehicleService } from './bulk-vehicle.service';
import { RowEditorComponent } from './row-editor.component';

/** Rows may contain an editor. Drawing a whole page of them at once would block the table for too long. */
const ROWS_AT_ONCE = 6;

/** A row as the table shows it. */
interface Entry {
  readonly row: BulkVehicleRow;
  readonly vehicle: Vehicle;
  readonly isSelectable: boolean;
  readonly isSelected: boolean;
  /**
   * A locked row never has an open editor, whatever its `editing` flag says.
   */
  readonly isLocked: boolean;
  readonly isOpen: boolean;
  readonly differs: boolean;
  /** Notes that are shown below its VIN. */
  readonly notes: readonly string[];
}

const COLUMNS: readonly Column<Entry>[] = [
  { key: 'vin', name: 'VIN' },
  {
    key: 'license',
    name: 'License',
    // State "WA" and license "X1" give "WA-X1". If one of them is missing, the other stands
    // without a hyphen, and without both the cell is empty.
    text: ({ vehicle: { state, license } }) => [state, license].filter(Boolean).join('-'),
  },
  { key: 'label', name: 'Label', text: ({ vehicle }) => vehicle.label ?? '' },
  { key: 'mileage', name: 'Mileage', text: ({ vehicle }) => (vehicle.mileage ? mileageText(vehicle) : '') },
  { key: 'year', name: '*Year' },
  { key: 'make', name: '*Make' },
  { key: 'model', name: '*Model' },
  { key: 'trim', name: 'Trim' },
  { key: 'engine', name: 'Engine' },
  { key: 'transmission', name: 'Transmission' },
  { key: 'drivetrain', name: 'Drivetrain' },
  { key: 'edit', name: '' },
];

/** Shows the result for each vehicle of an upload, and lets the user check, correct and select the vehicles. */
@Component({
  selector: 'app-vehicle-selector-table',
  imports: [
    CellDirective,
    DrivetrainPipe,
    HeadingsComponent,
    IconComponent,
    ListTableComponent,
    MatIconButton,
    PageLinksComponent,
    PageSizeComponent,
    RowComponent,
    RowEditorComponent,
    TakesFocusDirective,
    TickBoxComponent,
    TransmissionPipe,
  ],
  templateUrl: './vehicle-selector-table.component.html',
  styleUrl: './vehicle-selector-table.component.scss',
})
export class VehicleSelectorTableComponent {
  private readonly bulkVehicles = inject(BulkVehicleService);
  private readonly pagerService = inject(PagerService);

  /**
   * Moves failed look-ups to the front. The other rows stay in the list.
   */
  readonly showFailures = input(false);

  protected readonly pageSize = signal<number>(BULK_VEHICLE_TABLE.PAGE_SIZE);
  /**
   * Can be set like a plain signal, but falls back to page 1 when the order or the page size
   * changes, since the old page number would then point to other rows or past the end.
   */
  protected readonly page = linkedSignal({
    source: () => [this.showFailures(), this.pageSize()],
    computation: () => 1,
  });
  protected readonly rows = computed(() => {
    const rows = this.bulkVehicles.answered();
    // `toSorted` leaves the service's array untouched and keeps the order among equals: new,
    // failed, existing, failed becomes failed, failed, new, existing.
    return this.showFailures() ? rows.toSorted((a, b) => Number(hasFailed(b)) - Number(hasFailed(a))) : rows;
  });
  private readonly onPage = computed(() =>
    this.pagerService.pageOf(this.rows(), this.page(), this.pageSize()),
  );
  private readonly drawn = bitByBit(this.onPage, ROWS_AT_ONCE, () => [this.page(), this.showFailures()]);
  /**
   * Describing comes after paging, so a changed selection or a new duplicate recomputes the
   * entries of the drawn rows only, not those of the whole upload.
   */
  protected readonly shown = computed(() => this.drawn().map((row) => this.describe(row)));
  private readonly selected = computed(() => new Set(this.bulkVehicles.selected().map(({ id }) => id)));
  protected readonly allTicked = computed(() => {
    // Rows that can't be selected are left out, since a single one would otherwise keep the box
    // from being fully ticked. Rows on other pages do count.
    const selectable = this.rows().filter((row) => this.bulkVehicles.isSelectable(row));
    return areMarked(selectable, this.selected());
  });
  protected readonly columns = COLUMNS;
  protected readonly comparedFields = comparedFields;
  protected readonly pageSizes = PAGE_SIZES;
  protected readonly icons = { edit: faPencil };

  protected tick(row: BulkVehicleRow, isTicked: boolean): void {
    this.bulkVehicles.change(row, { unticked: !isTicked });
  }

  /** Selects all vehicles on this page. If all are selected already, it deselects every vehicle of the upload. */
  protected toggleAll(): void {
    // Anything but `true` leads to ticking. With 30 selectable rows, 10 on a page and one
    // unselected on another page, a click ticks the 10 rows shown. Once all 30 are selected, the
    // next click unticks all 30.
    const unticked = this.allTicked() === true;
    for (const row of unticked ? this.rows() : this.onPage()) this.bulkVehicles.change(row, { unticked });
  }

  /** Editing a vehicle also selects it. */
  protected toggleEdit(row: BulkVehicleRow, isOpen: boolean): void {
    // Closing stores an explicit `false`, because an existing vehicle whose `editing` is undefined
    // counts as open. It leaves the selection as it is.
    this.bulkVehicles.change(row, isOpen ? { editing: false } : { editing: true, unticked: false });
  }

  private describe(row: BulkVehicleRow): Entry {
    const isDuplicate = this.bulkVehicles.duplicates().has(row.id);
    // A duplicate whose look-up failed stays unlocked, since its editor is where the VIN can be
    // corrected. Failed rows are open even if `editing` is false.
    const isLocked = row.verdict === 'existingFleetVehicle' || (isDuplicate && !hasFailed(row));
    return {
      row,
      vehicle: vehicleOf(row),
      isSelectable: this.bulkVehicles.isSelectable(row),
      isSelected: this.selected().has(row.id),
      isLocked,
      // For existing vehicles, the label and mileage can be edited from the start.
      isOpen: !isLocked && (hasFailed(row) || (row.editing ?? row.verdict === 'existing')),
      differs: isMismatch(row),
      notes: notesOf(row, isDuplicate),
    };
  }
}

const hasFailed = ({ verdict }: BulkVehicleRow) => verdict === 'failed';

/**
 * Several notes can apply to one row, and they appear in the order of this list. Conditions that
 * don't hold leave `false`, or `undefined` if the record has no `inactive` field, and the filter
 * drops both.
 */
function notesOf(row: BulkVehicleRow, isDuplicate: boolean): readonly string[] {
  const { inactive, vin, license, mileage } = vehicleOf(row);
  return [
    hasFailed(row) && `${vin ?? license ?? ''} failed lookup`,
    isDuplicate && 'Duplicate VIN',
    row.verdict === 'existing' && !inactive && 'Vehicle already exists on your account',
    row.verdict === 'existingFleetVehicle' && 'Vehicle already exists on company account',
    isMileageWrong(row) && `Mileage "${mileage}" is not a number. Please correct it`,
    isMismatch(row) && 'VIN result does not match your vehicle data',
    row.verdict === 'existing' &&
      inactive &&
      'Vehicle exists as "inactive", updating vehicle to "active" status',
  ].filter((note) => note !== false && note !== undefined);
}
