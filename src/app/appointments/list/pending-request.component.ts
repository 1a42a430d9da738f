import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faCircleArrowRight } from '@fortawesome/free-solid-svg-icons/faCircleArrowRight';
import { PartnerService } from '../../core/jobs/partner.service';
import type { JobRequest } from '../../core/records/job';
import { ActionableNotificationComponent } from '../../shared/messages/actionable-notification.component';
import { ServiceFilterPipe } from '../../shared/pipes/service-filter.pipe';
import { ContactCardComponent } from '../visit/contact-card.component';
import { LocationCardComponent } from '../visit/location-card.component';
import { ServiceSummaryComponent } from '../visit/service-summary.component';

/** Shows a booking that no technician has accepted yet, and what the customer can do about it. */
@Component({
  selector: 'app-pending-request',
  imports: [
    ActionableNotificationComponent,
    ContactCardComponent,
    LocationCardComponent,
    MatButton,
    RouterLink,
    ServiceFilterPipe,
    ServiceSummaryComponent,
  ],
  template: `
    @if (needsApproval()) {
      <app-actionable-notification
        class="whole-row"
        notificationMessage="Price change approval required"
        notificationColor="warn"
        actionText="View price changes"
        [actionIcon]="icons.action"
        (click)="showPriceBreakdown.emit()"
      />
    }
    <div class="card whole-row">
      <h2>Appointment confirmed</h2>
      <p>
        Thank you for booking with us.<br />
        We'll text you when your technician is on the way.
      </p>
    </div>
    <app-service-summary
      [visit]="request()"
      [services]="request().services | serviceFilter"
      [priceButtonId]="'pending-priceBreakdown-' + index()"
      (showPriceBreakdown)="showPriceBreakdown.emit()"
    />
    @if ((request().locationId ?? 0) > 0) {
      <app-location-card [visit]="request()" />
    }
    @if (!reduced()) {
      <app-contact-card class="whole-row" [visit]="request()" />
    }
    <div class="button-row whole-row">
      <button matButton="outlined" type="button" (click)="cancelRequest.emit()">Cancel appointment</button>
      <a matButton="filled" [routerLink]="['/appointments/pending/change', request().id]">
        Modify appointment
      </a>
    </div>
  `,
  styleUrl: '../visit/visit-body.scss',
  host: { class: 'visit-body' },
})
export class PendingRequestComponent {
  private readonly partnerService = inject(PartnerService);

  readonly request = input.required<JobRequest>();
  /** The request's position in the list. */
  readonly index = input.required<number>();
  /** Whether the customer may approve prices. */
  readonly approvesPrices = input.required<boolean>();
  readonly reduced = input(false);
  readonly showPriceBreakdown = output();
  readonly cancelRequest = output();

  protected readonly icons = { action: faCircleArrowRight };
  protected readonly needsApproval = computed(
    () =>
      this.approvesPrices() &&
      !this.request().approved &&
      !this.reduced() &&
      !this.partnerService.isRavevav(this.request()),
  );
}
