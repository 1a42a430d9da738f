import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  numberAttribute,
  signal,
} from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** In milliseconds. After this time, the page shows everything that has loaded so far. */
export const LONGEST_ORDER = 3_000;

@Component({
  selector: 'app-vidadi-spinner',
  imports: [MatProgressSpinner],
  template: `
    <mat-progress-spinner
      mode="indeterminate"
      aria-label="Loading"
      [diameter]="diameter()"
      [strokeWidth]="strokeWidth()"
      [style.--ring.px]="strokeWidth()"
    />
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
    }

    /* The moving part is only a dash at times. */
    mat-progress-spinner {
      --color: var(--mat-progress-spinner-active-indicator-color, var(--mat-sys-primary));
      border-radius: 50%;
      box-shadow: inset 0 0 0 var(--ring) color-mix(in srgb, var(--color) 16%, transparent);
    }
  `,
  host: { '[class.in-place]': 'isInPlace()', '[class.holds-order]': 'isInPlace() && !isLate()' },
})
export class VidadiSpinnerComponent {
  /**
   * In pixels. A large spinner stands in place of content that is still being loaded. For a short time it also hides
   * what stands below it in a container with the class "in-order". A small spinner stands beside something that is
   * busy.
   */
  readonly diameter = input(40, { transform: numberAttribute });

  /** The spinner lies over something that has a size of its own, and hides nothing. */
  readonly above = input(false, { transform: booleanAttribute });

  protected readonly isInPlace = computed(() => this.diameter() > 50 && !this.above());
  protected readonly isLate = signal(false);
  protected readonly strokeWidth = computed(() => Math.max(2, this.diameter() / 16));

  constructor() {
    const timer = setTimeout(() => this.isLate.set(true), LONGEST_ORDER);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }
}
