import { Component, computed, input, numberAttribute } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

@Component({
  selector: 'app-vidadi-spinner',
  imports: [MatProgressSpinner],
  template: `
    <mat-progress-spinner
      mode="indeterminate"
      aria-label="Loading"
      [diameter]="diameter()"
      [strokeWidth]="strokeWidth()"
    />
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
    }
  `,
})
export class VidadiSpinnerComponent {
  /** In pixels. */
  readonly diameter = input(40, { transform: numberAttribute });

  protected readonly strokeWidth = computed(() => Math.max(2, this.diameter() / 16));
}
