import { Component, effect, ElementRef, inject, input } from '@angular/core';
import { CardFieldsComponent } from '../../shared/payment/card-fields.component';
import type { CardForm } from '../../shared/payment/card-form';
import { MerchantBadgeComponent } from '../../shared/payment/merchant-badge.component';

/**
 * Shows the card fields of a fleet. They are on the page from the start, since the gateway takes a while to fill them.
 */
@Component({
  selector: 'app-billing-details',
  imports: [CardFieldsComponent, MerchantBadgeComponent],
  template: `
    <header>
      <h2>Billing Details</h2>
      <app-merchant-badge />
    </header>
    <app-card-fields [form]="form()"><ng-content /></app-card-fields>
  `,
  styleUrl: './billing-details.component.scss',
})
export class BillingDetailsComponent {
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
