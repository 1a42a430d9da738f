/*
 * Draws an optional header and text above whatever content the parent projects. Null, undefined
 * and an empty string all leave a paragraph out.
 */
import { booleanAttribute, Component, input } from '@angular/core';

/** Shows a message that is useful to know, but no error. */
@Component({
  selector: 'app-vidadi-message',
  template: `
    @if (header()) {
      <p class="header">{{ header() }}</p>
    }
    @if (message()) {
      <p class="message">{{ message() }}</p>
    }
    <ng-content />
  `,
  styleUrl: './vidadi-message.component.scss',
  host: { class: 'notice', '[class.light]': 'light()' },
})
export class VidadiMessageComponent {
  readonly header = input<string | null>();
  readonly message = input<string | null>();
  /**
   * The bare attribute counts as true, but the string "false" as false.
   */
  readonly light = input(false, { transform: booleanAttribute });
}
