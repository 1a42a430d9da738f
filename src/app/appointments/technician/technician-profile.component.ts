import { DatePipe } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { MechanicProfile, ProviderContactInfo } from '../../core/records/technician';
import type { Reply } from '../../core/requests/api-response';
import { dateFromString } from '../../core/utilities/dates';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { StarRatingComponent } from '../../shared/star-rating/star-rating.component';
import { PagerComponent } from '../../shared/widgets/pager.component';
import { PagerService } from '../../shared/widgets/pager.service';
import { certificationsOf } from '../certifications';

/** Shows who a technician is, and what customers say about them. */
@Component({
  selector: 'app-technician-profile',
  imports: [
    DatePipe,
    ErrorComponent,
    PagerComponent,
    StarRatingComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './technician-profile.component.html',
  styleUrl: './technician-profile.component.scss',
  host: { class: 'stack' },
})
export class TechnicianProfileComponent {
  private readonly pagerService = inject(PagerService);

  /** The last name is only an initial. Null if the technician could not be loaded. */
  readonly technician = input<ProviderContactInfo | null>();
  /** What the backend says about the technician, once it has. */
  readonly reply = input<Partial<Reply<MechanicProfile>>>();
  /** The number of reviews, unless a page knows of more ratings. */
  readonly ratingCount = input<number>();
  readonly tryAgain = output();

  protected readonly profile = computed(() => this.reply()?.profile ?? {});
  protected readonly certifications = computed(() => certificationsOf(this.profile()));
  /** The ratings that have a comment. Null until they have been loaded. */
  protected readonly reviews = computed(() => {
    const { responseCode, ratings = [] } = this.reply() ?? {};
    return responseCode ? ratings.filter(({ comment }) => comment) : null;
  });
  protected readonly hasFailed = computed(() => {
    const reply = this.reply();
    return this.technician() === null || (!!reply && reply.responseCode !== RESPONSE_CODE.SUCCESS);
  });
  /** Nothing is known about the technician, not even the name. */
  protected readonly isUnknown = computed(() => {
    const reply = this.reply();
    return !!reply && !reply.profile && this.technician() !== undefined && !this.technician()?.firstName;
  });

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
