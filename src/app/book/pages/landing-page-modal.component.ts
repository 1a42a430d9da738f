import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';

/** Welcomes a visitor who comes from a partner's landing page. */
@Component({
  selector: 'app-landing-page-modal',
  imports: [MatButton],
  template: `
    @if (landingPageDetail().imgLink) {
      <img [src]="landingPageDetail().imgLink" alt="" />
    }
    <!-- Partners write their texts with markup. -->
    @if (landingPageDetail().paragraph) {
      <div [innerHTML]="landingPageDetail().paragraph"></div>
    }
    @if (landingPageDetail().footer) {
      <div class="quiet" [innerHTML]="landingPageDetail().footer"></div>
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
  readonly landingPageDetail = input.required<LandingPageDetail>();
  readonly started = output();
}
