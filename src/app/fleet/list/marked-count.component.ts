import { Component, input } from '@angular/core';

/** Says how many entries of a list are selected, and how many of those a search hides. */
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
