import { Component, effect, ElementRef, inject, input } from '@angular/core';
import { SETTINGS } from '../../core/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { CardFieldsComponent } from '../../shared/payment/card-fields.component';
import type { CardForm } from '../../shared/payment/card-form';

/** The card of a fleet. It must be on the page before it is needed: the gateway fills it in advance. */
@Component({
  selector: 'app-billing-details',
  imports: [CardFieldsComponent, SiteLinkDirective],
  template: `
    <header>
      <h2>Billing Details</h2>
      @if (merchantBadge) {
        <a appSiteLink target="_blank" [href]="merchantBadge.linkUrl">
          <img width="210" height="33" alt="Verified merchant" [src]="merchantBadge.imageUrl" />
        </a>
      }
    </header>
    <app-card-fields [form]="form()"><ng-content /></app-card-fields>
  `,
  styleUrl: './billing-details.component.scss',
})
export class BillingDetailsComponent {
  protected readonly merchantBadge = inject(SETTINGS).merchantBadge;

  readonly form = input.required<CardForm>();

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    effect(() => {
      if (
        this.form()
          .fields()
          .some(({ error }) => error)
      )
        nativeElement.scrollIntoView({ block: 'center' });
    });
  }
}
