import { Component, input } from '@angular/core';

/** A heading with a distance to the section below it. */
@Component({
  selector: 'app-subheader',
  template: `<h2>{{ text() }}</h2>`,
  styleUrl: './section-heading.scss',
  styles: `
    :where(:host) {
      margin-bottom: var(--vidadi-space);
    }
  `,
})
export class SectionHeadingComponent {
  readonly text = input('');
}
