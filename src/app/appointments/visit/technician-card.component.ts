/*
 * Combines two sources in one card: the job gives the technician's name and the link addresses,
 * the provider gives photo and stars. Both links are built from the job's id.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { Job, Provider } from '../../core/records/job';
import { possessive } from '../../core/utilities/possessive';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { StarRatingComponent } from '../../shared/star-rating/star-rating.component';

/** Shows the technician of a job. A press anywhere on the card leads to the technician's profile. */
@Component({
  selector: 'app-technician-card',
  imports: [RouterLink, StarRatingComponent],
  template: `
    <h2>Technician</h2>
    <img [src]="provider()?.photoUrl || 'images/profile-empty.jpg'" alt="" width="96" height="96" />
    <a class="profile" [routerLink]="['/appointments', job().id, 'mechanic']">
      {{ name() || 'Technician profile' }}
    </a>
    @if (provider()?.ratingCount !== 0) {
      <app-star-rating [rating]="provider()?.ratingAvg ?? 0" />
    }
    @if (rateText(); as text) {
      <a class="rate" [routerLink]="['/appointments', job().id, 'mechanic', 'rate']">{{ text }}</a>
    }
  `,
  styleUrl: './technician-card.component.scss',
  host: { class: 'card' },
})
export class TechnicianCardComponent {
  readonly job = input.required<Job>();
  /**
   * The card also works without a provider. It then shows the placeholder photo and 0 stars,
   * because only a rating count of exactly 0 hides the stars.
   */
  readonly provider = input<Provider>();
  /** Offers to rate a technician who has no rating for this job yet. */
  readonly canRate = input(false, { transform: booleanAttribute });

  protected readonly name = computed(() => {
    const { providerFirstName: firstName, providerLastName: lastName } = this.job();
    return fullName({ firstName, lastName });
  });
  /**
   * An empty text hides the link in the template. That happens if rating is not offered, if the
   * job already has a rating other than 0, or if the first name is missing, as the text is built
   * from it.
   */
  protected readonly rateText = computed(() => {
    const { providerFirstName, providerRating } = this.job();
    if (!this.canRate() || providerRating || !providerFirstName) return '';
    return `Rate ${possessive(providerFirstName)} Service`;
  });
}
