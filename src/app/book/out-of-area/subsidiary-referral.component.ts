/*
 * Turns the answer about a zip code into one partner's text, logo and link. `SubsidiaryService`
 * passes the answer in as an input when it opens this component in a dialog. One computed offer
 * feeds the whole template, so text, picture and link can't name different partners. The outlined
 * button emits `closeEvent`, which that service uses to close the dialog.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';

/** Says which partners serve a zip code that we don't serve. */
export interface SubsidiaryServiceability {
  readonly fxServiceable: boolean;
  readonly qbServiceable: boolean;
}

/** Lets a visitor book with a partner who serves the visitor's zip code. */
@Component({
  selector: 'app-subsidiary-referral',
  imports: [MatButton, SiteLinkDirective],
  template: `
    <p>{{ offer().text }}</p>
    <img [src]="offer().logo" [alt]="offer().partner" width="220" height="56" />
    <div class="button-row">
      <button matButton="outlined" type="button" (click)="closeEvent.emit()">Check Another Zip</button>
      <a matButton="filled" class="accent" appSiteLink [href]="offer().url">{{ offer().button }}</a>
    </div>
  `,
  styles: `
    p {
      font: var(--mat-sys-title-medium);
    }

    img {
      display: block;
      margin-inline: auto;
    }
  `,
  host: { class: 'stack' },
})
export class SubsidiaryReferralComponent {
  private readonly settings = inject(SETTINGS);

  readonly serviceability = input.required<SubsidiaryServiceability>();
  readonly closeEvent = output();

  /**
   * The first partner wins: if both flags are true, the offer is Fixaroo. Every other case gives
   * Ravevav, even when both flags are false, so the caller must first check that at least one is
   * true, as `SubsidiaryService.offer` does.
   */
  protected readonly offer = computed(() =>
    this.serviceability().fxServiceable
      ? {
          partner: 'Fixaroo',
          text: 'Vidadi does not currently serve this zip code. Please click below to book your service with our partner, Fixaroo.',
          logo: 'images/subsidiary/fixaroo-logo.svg',
          button: 'Book Now at Fixaroo',
          url: `${this.settings.fixarooUrl}/book`,
        }
      : {
          partner: 'Ravevav',
          text: 'Vidadi does not currently serve this zip code. Please click below to book your service with our partner, Ravevav, the nationwide Used Car Inspection specialists.',
          logo: 'images/subsidiary/ravevav-logo.svg',
          button: 'Book Inspection at Ravevav',
          url: `${this.settings.ravevavUrl}/order/inspection-request`,
        },
  );
}
