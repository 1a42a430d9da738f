/*
 * Chooses the cards and buttons of an upcoming appointment from three yes-or-no signals, which are
 * computed from the job and the inputs. An inspection gets a message in place of the button row, a
 * partner special loses the technician card, and the reduced form drops the contact card and both
 * messages. The component changes no data itself: clicks are passed on as outputs for the parent
 * to act on, and modifying is a link to another route.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { PartnerService } from '../../core/jobs/partner.service';
import type { Job } from '../../core/records/job';
import { VidadiMessageMatCardComponent } from '../../shared/messages/vidadi-message-mat-card.component';
import { ServiceFilterPipe } from '../../shared/pipes/service-filter.pipe';
import { ContactCardComponent } from '../visit/contact-card.component';
import { LocationCardComponent } from '../visit/location-card.component';
import { ServiceSummaryComponent } from '../visit/service-summary.component';
import { TechnicianCardComponent } from '../visit/technician-card.component';

/** Shows an appointment that is still to come, and what the customer can do about it. */
@Component({
  selector: 'app-scheduled-job',
  imports: [
    ContactCardComponent,
    LocationCardComponent,
    MatButton,
    RouterLink,
    ServiceFilterPipe,
    ServiceSummaryComponent,
    TechnicianCardComponent,
    VidadiMessageMatCardComponent,
  ],
  template: `
    @if (needsApproval()) {
      <app-vidadi-message-mat-card
        class="whole-row"
        messageType="approval"
        (sendButtonClick)="showPriceBreakdown.emit()"
      />
    }
    @if (isInspection()) {
      <app-vidadi-message-mat-card
        class="whole-row"
        header="You're all set"
        message="Our technician will coordinate directly with the seller to perform an inspection. You will receive a notification when your inspection is finished. It may be before the specified date."
      />
    }
    <app-service-summary
      [class.whole-row]="isPartnerSpecial()"
      [visit]="job()"
      [services]="reduced() ? (job().services | serviceFilter) : job().services"
      [priceButtonId]="'upcoming-priceBreakdown-' + index()"
      (showPriceBreakdown)="showPriceBreakdown.emit()"
    />
    @if (!isPartnerSpecial()) {
      <app-technician-card [job]="job()" [provider]="job().provider" />
    }
    <app-location-card [visit]="job()" [addressOnly]="isInspection()" />
    @if (!reduced()) {
      <app-contact-card [visit]="job()" />
    }
    @if (!isInspection()) {
      <div class="button-row whole-row">
        <button matButton="outlined" type="button" (click)="cancelJob.emit()">Cancel appointment</button>
        @if (reduced() || !isPartnerSpecial()) {
          <a matButton="filled" [routerLink]="['/appointments', job().id, 'change']">Modify appointment</a>
        }
      </div>
    }
  `,
  styleUrl: '../visit/visit-body.scss',
  host: { class: 'visit-body' },
})
export class ScheduledJobComponent {
  private readonly partnerService = inject(PartnerService);

  readonly job = input.required<Job>();
  /** The job's position in the list. */
  readonly index = input.required<number>();
  /** Whether the customer may approve prices. */
  readonly approvesPrices = input.required<boolean>();
  /**
   * Selects the short form of the view. It turns off needsApproval and isInspection, so an
   * inspection then gets the ordinary button row too. The services go through serviceFilter, and
   * the Modify link appears even for a partner special.
   */
  readonly reduced = input(false);
  readonly showPriceBreakdown = output();
  readonly cancelJob = output();

  /**
   * All three conditions must hold: the customer may approve, the job is not approved yet, and the
   * view is not reduced. A job without an approved field counts as not approved.
   */
  protected readonly needsApproval = computed(
    () => this.approvesPrices() && !this.job().approved && !this.reduced(),
  );
  /** Whether the job is the inspection of a used car. A partner arranges its time with the seller. */
  protected readonly isInspection = computed(
    () => !this.reduced() && this.partnerService.isRavevav(this.job()),
  );
  /**
   * Unlike isInspection, this ignores reduced. In the full view a partner special that is no
   * inspection can be cancelled but not modified here, and its summary takes the whole row because
   * no technician card stands beside it.
   */
  protected readonly isPartnerSpecial = computed(() => this.partnerService.isPartnerSpecial(this.job()));
}
