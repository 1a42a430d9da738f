import { Component } from '@angular/core';

/** Replaces a page that needs a wide screen. */
@Component({
  selector: 'app-small-screen-warning',
  template: `
    <h2>Not available for mobile use</h2>
    <p>This feature is only supported on desktop.</p>
  `,
  host: { class: 'empty-state' },
})
export class SmallScreenWarningComponent {}
