/*
 * Pages through the vehicles on two levels: pages of groups, and pages of vehicles within each
 * group. `shownGroups` derives both from the inputs and the page signals, so `openPage` only has
 * to record a number. What a press, an edit or a removal leads to is left to the parent, which
 * hears of them through outputs.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import type { Vehicle } from '../../../core/records/vehicle';
import { contactDisplayName } from '../../../shared/pipes/contact-display-name.pipe';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { PagerService } from '../../../shared/widgets/pager.service';
import { DrawerCardComponent } from '../../list/drawer-card.component';
import type { Marks } from '../../list/marks';
import { PageLinksComponent } from '../../list/page-links.component';
import type { VehicleGroup } from '../records/vehicle-groups';
import { mileageText } from '../../../shared/vehicle/vehicle-mileage';

/**
 * This counts the groups on a page, and also the vehicles on a page of a group without an
 * employee.
 */
const PAGE_SIZE = 10;
const VEHICLES_OF_EMPLOYEE = 5;

/** Lists the vehicles of a fleet on a narrow window. It shows all of them, since there is no search. */
@Component({
  selector: 'app-vehicle-cards',
  imports: [DrawerCardComponent, IconComponent, MatIconButton, PageLinksComponent],
  templateUrl: './vehicle-cards.component.html',
  styleUrl: './vehicle-cards.component.scss',
})
export class VehicleCardsComponent {
  private readonly pagerService = inject(PagerService);

  readonly groups = input.required<readonly VehicleGroup[]>();
  readonly marks = input.required<Marks>();
  readonly isEditable = input(false);
  readonly pressed = output<Vehicle>();
  readonly edited = output<Vehicle>();
  readonly removed = output<Vehicle>();

  protected readonly page = signal(1);
  /** The open page of each employee's vehicles, by the employee's id. */
  private readonly vehiclePages = signal<ReadonlyMap<number, number>>(new Map());
  protected readonly shownGroups = computed(() =>
    this.pagerService.pageOf(this.groups(), this.page(), PAGE_SIZE).map((group) => {
      // A group that was never paged is on page 1, and one without an employee has the key 0.
      // After `openPage(group, 2)` for employee 7, the map holds 7 → 2, and this group alone is
      // sliced anew at its second five vehicles.
      const page = this.vehiclePages().get(group.employee?.id ?? 0) ?? 1;
      const pageSize = group.employee ? VEHICLES_OF_EMPLOYEE : PAGE_SIZE;
      return { ...group, page, pageSize, onPage: this.pagerService.pageOf(group.vehicles, page, pageSize) };
    }),
  );

  protected readonly pageSize = PAGE_SIZE;
  protected readonly nameOf = contactDisplayName;
  protected readonly mileageText = mileageText;
  protected readonly icons = { edit: faPencil, remove: faTrashCan };

  protected openPage(group: VehicleGroup, page: number): void {
    // The map is copied because a signal compares by identity: changing the same map would not
    // update `shownGroups`.
    this.vehiclePages.update((pages) => new Map(pages).set(group.employee?.id ?? 0, page));
  }

  /**
   * The label "Van 1" with 2019, "A" and "B" gives "Van 1 - 2019 A B". Without a label it is "2019
   * A B".
   */
  protected titleOf({ label, year, make, model }: Vehicle): string {
    return joined([label, joined([year, make, model], ' ')], ' - ');
  }

  protected plateOf({ vin, license, state }: Vehicle): string {
    return joined([vin, joined([license, state], ' ')], ' - ');
  }
}

/**
 * Drops undefined, empty and 0 values, so that no separator is left beside a gap.
 */
const joined = (texts: readonly unknown[], between: string) => texts.filter(Boolean).join(between);
