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
  host: { '[class.in-place]': 'diameter() > 40' },
})
export class VidadiSpinnerComponent {
  /** In pixels. A large one stands in place of what is still to come, a small one beside what is at work. */
  readonly diameter = input(40, { transform: numberAttribute });

  protected readonly strokeWidth = computed(() => Math.max(2, this.diameter() / 16));
}
