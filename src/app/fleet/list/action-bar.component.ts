import { Component, ViewEncapsulation } from '@angular/core';
import { BottomBarDirective } from '../../shared/widgets/bottom-bar.directive';

/** The bar with the buttons for a list and its selected entries. It stays in view however long the list is. */
@Component({
  selector: 'app-action-bar',
  template: `<ng-content />`,
  styleUrl: './action-bar.component.scss',
  // The styles also apply to the buttons, which belong to the host.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'compact', role: 'group' },
  hostDirectives: [BottomBarDirective],
})
export class ActionBarComponent {}
