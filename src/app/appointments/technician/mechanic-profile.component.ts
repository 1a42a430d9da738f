import { Component, computed, inject, input, resource } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { ErrorComponent } from '../../shared/errors/error.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { reviewsAmong, TechnicianProfileComponent } from './technician-profile.component';

/** Shows a technician to anybody. The address contains the technician's short name. */
@Component({
  selector: 'app-mechanic-profile',
  imports: [ErrorComponent, TechnicianProfileComponent, VidadiSpinnerComponent],
  template: `
    <div class="page">
      @if (hasFailed()) {
        <app-error errorMessage="Uh oh! Please try again.">
          <p><button type="button" class="link" (click)="load()">Try again</button></p>
        </app-error>
      }
      <app-technician-profile
        [technician]="technician()"
        [profile]="reply()?.profile ?? {}"
        [ratingCount]="reply()?.profile?.ratingCount ?? 0"
        [reviews]="reviews()"
      />
      @if (!reply()) {
        <app-vidadi-spinner diameter="125" />
      }
    </div>
  `,
})
export class MechanicProfileComponent {
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly profileUrl = input.required<string>();

  private readonly request = resource({
    params: () => ({ profileUrl: this.profileUrl() }),
    loader: async ({ params }) => {
      const reply = await replyOf(this.jobService.getMechanicProfile(params));
      if (!reply.responseCode) this.trackFailure(params);
      return reply;
    },
  });

  protected readonly reply = this.request.value.asReadonly();
  protected readonly technician = computed(() => {
    const { firstName, lastInitial: lastName } = this.reply() ?? {};
    return { firstName, lastName };
  });
  protected readonly reviews = computed(() =>
    this.reply()?.responseCode ? reviewsAmong(this.reply()?.ratings) : null,
  );
  protected readonly hasFailed = computed(() => {
    const reply = this.reply();
    return !!reply && reply.responseCode !== RESPONSE_CODE.SUCCESS;
  });

  constructor() {
    describePage('Vidadi - Technician Profile');
  }

  protected load(): void {
    this.request.reload();
  }

  private trackFailure(body: object): void {
    const event = pageEvent(
      USER_EVENT_TYPE.PAGE_LOAD,
      'mechanic profile',
      'error',
      this.jobService.getMechanicProfile,
      body,
    );
    this.eventTrackingService.trackEvent(event);
  }
}
