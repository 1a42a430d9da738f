/*
 * Renders a title and a quiet message below it, purely from its inputs. The message passes through
 * the pipe for line breaks before the directive receives it as formatted text.
 */
import { Component, input } from '@angular/core';
import { DisplayNewLinesPipe } from '../../../shared/pipes/display-new-lines.pipe';
import { FormattedTextDirective } from '../../../shared/widgets/formatted-text.directive';

/** A short text below a step, which reassures the customer. */
@Component({
  selector: 'app-marketing-secondary-blurb',
  imports: [DisplayNewLinesPipe, FormattedTextDirective],
  template: `
    <h2 [class.regular]="!boldTitle()">{{ title() }}</h2>
    <p class="quiet" [appFormattedText]="message() | displayNewLines"></p>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--vidadi-space);
      border-radius: var(--mat-sys-corner-medium);
      background: var(--mat-sys-surface-container-low);
      text-align: center;
    }

    h2 {
      margin-bottom: var(--vidadi-space-s);
      font: var(--mat-sys-title-medium);
    }

    .regular {
      font-weight: 400;
    }

    p {
      margin: 0;
      text-wrap: balance;
    }
  `,
})
export class MarketingSecondaryBlurbComponent {
  readonly title = input('');
  /** The text can contain line breaks. */
  readonly message = input('');
  /**
   * If false, the heading gets the class `regular`, whose weight of 400 wins over the weight in
   * the font of `h2`.
   */
  readonly boldTitle = input(true);
}
