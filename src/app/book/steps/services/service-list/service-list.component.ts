/*
 * Renders a checkbox row for each entry it is given and passes presses on to the parent together
 * with the entry. It keeps no selection of its own: a mark changes only when the parent supplies
 * other selected services. An empty list renders nothing.
 */
import { booleanAttribute, Component, inject, input, output } from '@angular/core';
import { ConstantsService } from '../../../../core/constants.service';
import type { CatalogEntry, ServiceItem } from '../../../../core/records/service-item';
import { isSelected } from '../../../catalog/chosen-entries';
import { MatListCheckboxComponent } from './mat-list-checkbox.component';

/** Shows entries of the catalog, and marks the chosen ones. */
@Component({
  selector: 'app-service-list',
  imports: [MatListCheckboxComponent],
  template: `
    @if (filteredList().length > 0) {
      <ul class="choices">
        @for (entry of filteredList(); track $index) {
          <li [attr.id]="entry.idName">
            <app-mat-list-checkbox
              alignNameLeft
              [entry]="entry"
              [checked]="isSelected(entry)"
              [showPrice]="showPrice()"
              (toggleSelection)="clickService.emit(entry)"
              (deselectEntryEvent)="deselectServiceEvent.emit(entry)"
            />
          </li>
        }
      </ul>
    }
  `,
})
export class ServiceListComponent {
  private readonly constantsService = inject(ConstantsService);

  /**
   * Shown as given and in the given order; any filtering has to happen before.
   */
  readonly filteredList = input.required<readonly CatalogEntry[]>();
  readonly selectedServices = input.required<readonly ServiceItem[]>();
  readonly showPrice = input(false, { transform: booleanAttribute });
  readonly clickService = output<CatalogEntry>();
  readonly deselectServiceEvent = output<CatalogEntry>();

  protected isSelected(entry: CatalogEntry): boolean {
    // Calls the imported function, not this method, which would need `this`. The diagnostic
    // product id is read anew for each check.
    return isSelected(entry, this.selectedServices(), this.constantsService.getProductIdValue().DIAGNOSTIC);
  }
}
