import { Component, effect, ElementRef, inject, input } from '@angular/core';
import { SETTINGS } from '../../core/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import type { BillingField } from './billing-card.service';

/** The places where the payment gateway puts its card fields. They must be on the page before they are needed. */
@Component({
  selector: 'app-billing-details',
  imports: [SiteLinkDirective],
  templateUrl: './billing-details.component.html',
  styleUrl: './billing-details.component.scss',
})
export class BillingDetailsComponent {
  protected readonly merchantBadge = inject(SETTINGS).merchantBadge;

  readonly fields = input.required<readonly BillingField[]>();

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    effect(() => {
      if (this.fields().some(({ error }) => error)) nativeElement.scrollIntoView({ block: 'center' });
    });
  }
}
