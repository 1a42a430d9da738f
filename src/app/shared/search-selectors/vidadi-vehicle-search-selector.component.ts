/*
 * A search field for vehicles. It adds only the label; the text, the list and the selected value
 * are handled by the base class.
 */
import { Component } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { SearchSelectorBase, searchSelectorParts } from './search-selector-base';

@Component({
  selector: 'app-vidadi-vehicle-search-selector',
  imports: searchSelectorParts,
  templateUrl: './search-selector.html',
  styleUrl: './search-selector.scss',
})
export class VidadiVehicleSearchSelectorComponent extends SearchSelectorBase<Vehicle> {
  readonly label = 'Vehicle';
}
