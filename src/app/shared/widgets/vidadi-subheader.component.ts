import { Component, input } from '@angular/core';

/** A heading close to its content, for instance inside a card. */
@Component({
  selector: 'app-vidadi-subheader',
  template: `<h2>{{ subheader() }}</h2>`,
  styleUrl: './section-heading.scss',
})
export class VidadiSubheaderComponent {
  readonly subheader = input.required<string>();
}
