/*
 * Loads a job, saves a rating with each click on the stars, and sends rating and comment together
 * when the form is submitted. Both ways build their body with the same method and share the rating
 * signal. They also share a chain of promises: a click waits for the one before it, and a
 * submission waits for the last click. Problems with loading or submitting meet in one error
 * signal. After a successful submission the number of stars decides which page comes next.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  numberAttribute,
  OnInit,
  resource,
  signal,
} from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { PartnerService } from '../../core/jobs/partner.service';
import type { Job } from '../../core/records/job';
import { AskOnce } from '../../core/requests/ask-once';
import { reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { StarRatingComponent } from '../../shared/star-rating/star-rating.component';

const COMPONENT = 'rate mechanic';
const notLoaded: ErrorRecord = { message: 'Uh oh! There was a problem.' };
const notSaved: ErrorRecord = {
  message: 'Uh oh! Something went wrong while submitting your comments. Please try again!',
};

/** A customer who gives at least this many stars is led to the discounts. */
const GOOD = 3;

/** Lets a customer rate the technician of a job. Every click on the stars is saved at once. */
@Component({
  selector: 'app-ratemechanic',
  imports: [
    ErrorComponent,
    FormField,
    FormRoot,
    MatButton,
    MatFormField,
    MatInput,
    StarRatingComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './rate-mechanic.component.html',
  styleUrl: './rate-mechanic.component.scss',
})
export class RateMechanicComponent implements OnInit {
  private readonly jobService = inject(JobService);
  private readonly askOnce = inject(AskOnce);
  private readonly partnerService = inject(PartnerService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  readonly jobId = input.required({ transform: numberAttribute });

  protected readonly jobRequest = resource({
    // Without a usable id the resource stays idle and its value undefined, which does not count as
    // an error.
    params: () => (this.jobId() ? { jobId: this.jobId() } : undefined),
    loader: async ({ params }): Promise<Job | null> => {
      const { jobs, providers } = (await answerOf(this.jobService.getJob(params, COMPONENT))) ?? {};
      // The provider comes beside the job in the answer and is put into it here. No answer and an
      // empty list of jobs both give null, which the error signal takes as not loaded.
      return jobs?.[0] ? { ...jobs[0], provider: providers?.[0] } : null;
    },
  });
  protected readonly loading = this.jobRequest.isLoading;
  protected readonly job = computed(() => this.jobRequest.value() ?? null);
  protected readonly isRavevav = computed(() => {
    const job = this.job();
    return !!job && this.partnerService.isRavevav(job);
  });

  /** Ends when the last click is saved. Each rating replaces the former one, so they are sent one after the other. */
  private lastClick: Promise<unknown> = Promise.resolve();
  /** 0 until a star is chosen. */
  protected readonly rating = signal(0);
  protected readonly ratingForm = form(signal({ comment: '' }), {
    submission: { action: () => this.onSubmit() },
  });
  private readonly problem = signal<ErrorRecord | null>(null);
  /**
   * A job that could not be loaded goes before any other problem. The comparison is strictly with
   * null, because undefined only means that there is no result yet.
   */
  protected readonly error = computed(() => (this.jobRequest.value() === null ? notLoaded : this.problem()));

  constructor() {
    // The title has always been misspelled like this, and does not change.
    describePage('Vidadi - Rate Mehanic');
  }

  ngOnInit(): void {
    if (!this.jobId()) void this.router.navigate(['/appointments']);
  }

  protected async clickRating(job: Job, stars: number): Promise<void> {
    this.rating.set(stars);
    this.problem.set(null);
    // The body is built before waiting, so it keeps the stars of this click even if another click
    // changes the signal meanwhile.
    const body = this.ratingOf(job);
    const sent = this.lastClick.then(() => answerOf(this.jobService.rateMechanic(body)));
    // This has to happen before the await. With quick clicks on 2 and then 4 stars, the second
    // finds the promise of the first here and is sent after it, so 4 is what remains.
    this.lastClick = sent;
    const reply = await sent;
    if (reply) this.track(USER_EVENT_TYPE.CLICK_STAR, 'success', this.jobService.rateMechanic, body);
  }

  private async onSubmit(): Promise<void> {
    const job = this.job();
    if (!job) return;
    // The rating is still 0 if no star was clicked. Nothing is sent then, and the event is tracked
    // without a request.
    if (!this.rating()) {
      const message = `Please click the stars to rate ${job.providerFirstName ?? 'your technician'}.`;
      this.problem.set({ message });
      return this.track(USER_EVENT_TYPE.RATE, 'error', null, '');
    }

    const body = this.ratingOf(job);
    const outcome = await this.askOnce.ask<object>({
      what: 'your rating',
      // Waiting for the last click keeps an older rating from arriving after the submitted one and
      // replacing it. The reply to the click is dropped by turning it into null.
      before: () => this.lastClick.then(() => null),
      send: () => this.jobService.rateMechanic(body),
    });
    if (outcome.is !== 'done') {
      this.problem.set(reasonFor(outcome, notSaved));
      return this.track(USER_EVENT_TYPE.RATE, 'error', this.jobService.rateMechanic, body);
    }
    this.track(USER_EVENT_TYPE.RATE, 'success', this.jobService.rateMechanic, body);
    // The customer may have left the page while the rating was being sent. Navigating now would
    // take them away from where they went.
    if (this.destroyRef.destroyed) return;
    // With 3 stars the customer goes to the discounts, with 2 to the appointments.
    await this.router.navigate([this.rating() >= GOOD ? '/discounts' : '/appointments']);
  }

  private ratingOf({ id: jobId }: Job) {
    const { comment } = this.ratingForm;
    // The comment is left out unless the customer has edited it, since spreading false adds no
    // field. A comment that was typed and erased again counts as edited and is sent as empty text.
    return { jobId, ...(comment().dirty() && { comment: comment().value() }), rating: this.rating() };
  }

  private track(
    eventType: UserEventType,
    label: string,
    request: LoggedRequest | null,
    params: object | '',
  ): void {
    const event = pageEvent(eventType, COMPONENT, label, request, params);
    // An event without a request comes from a submission without stars, and only that one gets the
    // rating 0 added.
    const internal = request ? event.internal : { ...event.internal, rating: 0 };
    this.eventTrackingService.trackEvent({ ...event, internal });
  }
}
