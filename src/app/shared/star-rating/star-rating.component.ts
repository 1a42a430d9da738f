/*
 * Derives five stars from `rating` and draws them either as one labeled image or as a group of
 * buttons. A click on a button sets the same `rating` model, which redraws the stars and informs a
 * two-way binding of the host.
 */
import { booleanAttribute, Component, computed, input, model } from '@angular/core';
import { faStar as outlinedStar } from '@fortawesome/free-regular-svg-icons/faStar';
import { faStar as solidStar } from '@fortawesome/free-solid-svg-icons/faStar';
import { IconComponent } from '../widgets/icon.component';

/** Shows a rating as five stars. With `inputElement`, the user can choose one. */
@Component({
  selector: 'app-star-rating',
  imports: [IconComponent],
  template: `
    @for (star of stars(); track star.position) {
      @if (inputElement()) {
        <button
          type="button"
          [attr.aria-label]="star.position === 1 ? '1 star' : star.position + ' stars'"
          [attr.aria-pressed]="star.position === rating()"
          (click)="updateRating(star.position)"
        >
          <app-icon [icon]="star.icon" />
        </button>
      } @else {
        <app-icon [icon]="star.icon" />
      }
    }
  `,
  styleUrl: './star-rating.component.scss',
  host: {
    '[attr.role]': "inputElement() ? 'group' : 'img'",
    '[attr.aria-label]': "inputElement() ? 'Rating' : (rating() ?? 0) + ' out of 5 stars'",
  },
})
export class StarRatingComponent {
  /**
   * Null and undefined are shown as 0. The value isn't rounded here, so the label can say "4.49
   * out of 5 stars" while four are solid.
   */
  readonly rating = model<number | null | undefined>(0);
  /**
   * The transform lets the bare attribute `inputElement` count as true.
   */
  readonly inputElement = input(false, { transform: booleanAttribute });

  /**
   * A star is solid from half a point below its position. With 3.5, star 4 is solid because 3.5 >=
   * 3.5; with 3.49 it stays outlined.
   */
  protected readonly stars = computed(() =>
    [1, 2, 3, 4, 5].map((position) => ({
      position,
      icon: (this.rating() ?? 0) >= position - 0.5 ? solidStar : outlinedStar,
    })),
  );

  /**
   * The model is set synchronously within the button's click, so a click listener on the host
   * element already reads the new rating.
   */
  protected updateRating(stars: number): void {
    this.rating.set(stars);
  }
}
