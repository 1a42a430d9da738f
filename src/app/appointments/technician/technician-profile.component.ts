import { DatePipe } from '@angular/common';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import type { ProviderContactInfo, TechnicianProfile, TechnicianRating } from '../../core/records/technician';
import { dateFromString } from '../../core/utilities/dates';
import { StarRatingComponent } from '../../shared/star-rating/star-rating.component';
import { PagerComponent } from '../../shared/widgets/pager.component';
import { PagerService } from '../../shared/widgets/pager.service';
import { certificationsOf } from '../certifications';

/** Returns the ratings that have a comment. */
export function reviewsAmong(ratings: readonly TechnicianRating[] = []): readonly TechnicianRating[] {
  return ratings.filter(({ comment }) => comment);
}

/** Shows who a technician is, and what customers say about them. */
@Component({
  selector: 'app-technician-profile',
  imports: [DatePipe, PagerComponent, StarRatingComponent],
  templateUrl: './technician-profile.component.html',
  styleUrl: './technician-profile.component.scss',
  host: { class: 'stack' },
})
export class TechnicianProfileComponent {
  private readonly pagerService = inject(PagerService);

  /** The technician. The last name is only an initial. */
  readonly technician = input<ProviderContactInfo>({});
  readonly profile = input<TechnicianProfile>({});
  readonly ratingCount = input(0);
  /** Null until they have been loaded. */
  readonly reviews = input<readonly TechnicianRating[] | null>(null);

  protected readonly certifications = computed(() => certificationsOf(this.profile()));

  private readonly page = linkedSignal({ source: this.reviews, computation: () => 1 });
  protected readonly pager = computed(() =>
    this.pagerService.getPager(this.reviews()?.length ?? 0, this.page()),
  );
  protected readonly shownReviews = computed(() => {
    const { startIndex, endIndex } = this.pager();
    return this.reviews()
      ?.slice(startIndex, endIndex + 1)
      .map((review) => ({ ...review, date: review.createDate ? dateFromString(review.createDate) : null }));
  });

  protected setPage(page: number): void {
    this.page.set(page);
  }
}
