import { Component, ViewEncapsulation } from '@angular/core';

/** What can be done with a list and with what is marked in it; stays in view however long the list is. */
@Component({
  selector: 'app-action-bar',
  template: `<ng-content />`,
  styleUrl: './action-bar.component.scss',
  // The buttons are its host's.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'compact', role: 'group' },
})
export class ActionBarComponent {}
