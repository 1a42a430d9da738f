/*
 * Shows the single testimonial from the settings, with photo, credentials and quotation. The
 * parent's place goes into the alternative text of the photo and nowhere else, and the five stars
 * are fixed in the template.
 */
import { Component, inject, input } from '@angular/core';
import { SETTINGS } from '../../platform/settings';
import { StarRatingComponent } from '../../shared/star-rating/star-rating.component';

/** Shows a technician, and what a customer says about them. */
@Component({
  selector: 'app-testimonial',
  imports: [StarRatingComponent],
  template: `
    <h2>What Our Customers Say</h2>
    <figure>
      <img
        loading="lazy"
        width="112"
        height="112"
        [src]="testimonial.photoUrl"
        [alt]="place() + ' Technician'"
      />
      <div>
        <h3>{{ testimonial.technician }}</h3>
        <app-star-rating [rating]="5" />
        <ul>
          @for (credential of testimonial.credentials; track credential) {
            <li>{{ credential }}</li>
          }
        </ul>
      </div>
      <blockquote>“{{ testimonial.words }}”</blockquote>
    </figure>
  `,
  styleUrl: './testimonial.component.scss',
})
export class TestimonialComponent {
  /**
   * Taken once at creation. The list tracks credentials by their own text, so each should be
   * distinct.
   */
  protected readonly testimonial = inject(SETTINGS).testimonial;

  /** Where the technician works. */
  readonly place = input('');
}
