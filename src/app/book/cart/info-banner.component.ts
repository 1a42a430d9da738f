/*
 * Shows a line with a telephone link. The input sets a class on the host, and the styles show the
 * banner without it only below the medium width, and with it only from that width on, so one
 * instance doesn't serve both.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';
import { SETTINGS } from '../../platform/settings';

/**
 * Invites managers of fleets to call. On narrow windows it stands in the page, on wide ones it is fixed under the
 * header.
 */
@Component({
  selector: 'app-info-banner',
  template: `
    <strong>
      Manage a fleet of vehicles? Call a Vidadi representative at
      <a [href]="'tel:+1' + phone.replaceAll('-', '')">{{ phone }}</a> for Fleet pricing!
    </strong>
  `,
  styles: `
    @use 'widths';

    :host {
      display: block;
      min-height: 40px;
      padding: var(--vidadi-space-s) var(--vidadi-space);
      background: var(--mat-sys-primary-container);
      text-align: center;

      @media (width >= widths.$medium) {
        display: none;
      }
    }

    :host(.fixed) {
      position: fixed;
      top: 110px;
      left: 0;
      z-index: 5;
      display: none;
      width: 100%;

      @media (width >= widths.$medium) {
        display: block;
      }
    }

    a {
      color: inherit;
      white-space: nowrap;
    }
  `,
  host: { '[class.fixed]': 'fixed()' },
})
export class InfoBannerComponent {
  readonly fixed = input(false, { transform: booleanAttribute });

  /**
   * The link drops the hyphens and puts +1 in front, so the setting has to come without a country
   * code.
   */
  protected readonly phone = inject(SETTINGS).fleetSalesPhone;
}
