/*
 * Loads a technician's public profile by the short name in the address and hands it to the shared
 * profile component. The resource asks again whenever the input changes or the child emits
 * tryAgain. The template reads names and rating count from the one reply, so no second request is
 * needed.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { describePage } from '../../shared/page-description';
import { TechnicianProfileComponent } from './technician-profile.component';

/** Shows a technician to anybody. The address contains the technician's short name. */
@Component({
  selector: 'app-mechanic-profile',
  imports: [TechnicianProfileComponent],
  template: `
    <div class="page">
      <app-technician-profile
        [technician]="technician()"
        [reply]="reply()"
        [ratingCount]="reply()?.profile?.ratingCount ?? 0"
        (tryAgain)="load()"
      />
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
      // Only a reply without any response code is tracked here. Other codes that are not a success
      // still reach the profile component, which treats them as failed.
      if (!reply.responseCode) this.trackFailure(params);
      return reply;
    },
  });

  protected readonly reply = this.request.value.asReadonly();
  /**
   * This is an object even before the reply has come, with both names undefined. As it is never
   * null, the profile component has to judge a failure by the reply alone.
   */
  protected readonly technician = computed(() => {
    const { firstName, lastInitial: lastName } = this.reply() ?? {};
    return { firstName, lastName };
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
