/*
 * Shows the picture, text and footer of a landing page, each only if the details contain it, above
 * a button that reports the start of the booking.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import { FormattedTextDirective } from '../../shared/widgets/formatted-text.directive';

/** Welcomes a visitor who comes from a partner's landing page. */
@Component({
  selector: 'app-landing-page-modal',
  imports: [FormattedTextDirective, MatButton],
  template: `
    @if (landingPageDetail().imgLink) {
      <img [src]="landingPageDetail().imgLink" alt="" />
    }
    <!-- Partners write their texts with markup. -->
    @if (landingPageDetail().paragraph) {
      <div [appFormattedText]="landingPageDetail().paragraph" keepsClasses></div>
    }
    @if (landingPageDetail().footer) {
      <div class="quiet" [appFormattedText]="landingPageDetail().footer" keepsClasses></div>
    }
    <div class="button-row">
      <button matButton="filled" class="accent" type="button" (click)="started.emit()">Get Started</button>
    </div>
  `,
  styles: `
    img {
      display: block;
      max-height: 240px;
      margin-inline: auto;
    }
  `,
  host: { class: 'stack' },
})
export class LandingPageModalComponent {
  /**
   * The header isn't shown here, since `LandingPageService` uses it as the dialog's title, or
   * "Welcome" if it is empty.
   */
  readonly landingPageDetail = input.required<LandingPageDetail>();
  /**
   * `LandingPageService` names this output in `closeOn` and also sets `disableClose`, so the
   * dialog relies on this event to close. If it is renamed, `closeOn` has to follow.
   */
  readonly started = output();
}
