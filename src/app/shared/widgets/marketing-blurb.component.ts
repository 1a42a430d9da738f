/*
 * Shows a centred card with an optional title above a message. The message first passes through
 * the pipe for new lines, and the result is then set as markup.
 */
import { Component, input } from '@angular/core';
import { DisplayNewLinesPipe } from '../pipes/display-new-lines.pipe';
import { FormattedTextDirective } from './formatted-text.directive';

@Component({
  selector: 'app-marketing-blurb',
  imports: [DisplayNewLinesPipe, FormattedTextDirective],
  template: `
    @if (title()) {
      <h3>{{ title() }}</h3>
    }
    <p [appFormattedText]="message() | displayNewLines"></p>
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }

    h3 {
      margin-bottom: var(--vidadi-space-s);
      font: var(--mat-sys-title-large);
    }

    p {
      font-weight: 700;
      text-wrap: balance;
    }
  `,
  host: { class: 'card' },
})
export class MarketingBlurbComponent {
  readonly title = input<string | null>();
  /**
   * May contain markup. Its classes and ids are dropped, because the template doesn't set
   * keepsClasses. The title is plain text, so tags in it would show as characters.
   */
  readonly message = input<string | null>();
}
