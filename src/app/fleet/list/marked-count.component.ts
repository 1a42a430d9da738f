import { Component, input } from '@angular/core';

/** Says how much of a list is marked, and how much of that a search hides. */
@Component({
  selector: 'app-marked-count',
  template: `
    @if (marked() > 0) {
      {{ marked() }} selected
      @if (notShown() > 0) {
        ({{ notShown() }} not shown)
      }
    }
  `,
  host: { class: 'quiet', role: 'status' },
})
export class MarkedCountComponent {
  readonly marked = input.required<number>();
  readonly notShown = input(0);
}
