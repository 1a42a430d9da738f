/*
 * Loads the profile and the contact details of a job's technician as two independent requests that
 * start from the same job id. Either can fail alone: the profile keeps its failed reply, while the
 * contact turns into null, and the child component reads both signs. A loaded contact also sets
 * the page title and brings the link back to the appointments if it has a phone number. Trying
 * again repeats both requests.
 */
import { Component, computed, effect, inject, input, numberAttribute, OnInit, resource } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { Router, RouterLink } from '@angular/router';
import { faArrowLeft } from '@fortawesome/free-solid-svg-icons/faArrowLeft';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { JobService } from '../../core/jobs/job.service';
import { replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import type { LoggedRequest } from '../../core/tracking/user-event';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { describePage } from '../../shared/page-description';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TechnicianProfileComponent } from './technician-profile.component';

/** Shows the technician of one of the customer's jobs. */
@Component({
  selector: 'app-mechanic',
  imports: [IconComponent, RouterLink, TechnicianProfileComponent],
  template: `
    <div class="page">
      @if (technician()?.phone) {
        <a class="link" routerLink="/appointments">
          <app-icon [icon]="icons.back" />
          Back to Appointments
        </a>
      }
      <app-technician-profile [technician]="technician()" [reply]="profileReply()" (tryAgain)="load()" />
    </div>
  `,
})
export class MechanicComponent implements OnInit {
  private readonly jobService = inject(JobService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);

  readonly jobId = input.required({ transform: numberAttribute });

  protected readonly icons = { back: faArrowLeft };

  /**
   * An id of 0 or one that is no number gives undefined, which keeps both resources idle, so
   * nothing is asked. For example, '12' becomes { jobId: 12 }, while 'abc' becomes NaN and then
   * undefined.
   */
  private readonly question = computed(() => (this.jobId() ? { jobId: this.jobId() } : undefined));
  private readonly profileRequest = resource({
    params: this.question,
    loader: async ({ params }) => {
      const reply = await replyOf(this.jobService.getMechanicProfile(params));
      if (reply.responseCode !== RESPONSE_CODE.SUCCESS)
        this.trackFailure(this.jobService.getMechanicProfile, params);
      return reply;
    },
  });
  private readonly contactRequest = resource({
    params: this.question,
    loader: async ({ params }) => {
      const reply = await replyOf(this.jobService.getContactInfo(params));
      if (reply.responseCode !== RESPONSE_CODE.SUCCESS) {
        this.trackFailure(this.jobService.getContactInfo, params);
        // Null stands for a failed request and undefined for one that has not ended. The profile
        // component relies on this difference to show an error.
        return null;
      }
      // Only the initial goes on to the page, so 'Smith' becomes 'S'. A missing last name stays
      // undefined.
      return { ...reply, lastName: reply.lastName?.charAt(0) };
    },
  });

  protected readonly profileReply = this.profileRequest.value.asReadonly();
  protected readonly technician = this.contactRequest.value.asReadonly();

  constructor() {
    describePage('Vidadi - Technician Profile');
    const title = inject(Title);
    // Until a contact is loaded, or if that fails, the general title stays. Afterwards it reads,
    // for example, 'Vidadi - Ann - S'.
    effect(() => {
      const technician = this.technician();
      if (!technician) return;
      const { firstName, lastName } = technician;
      title.setTitle(['Vidadi', firstName, lastName].filter(isNotEmpty).join(' - '));
    });
  }

  /**
   * The id is checked here and not in the constructor, where a required input can't be read yet.
   */
  ngOnInit(): void {
    if (!this.jobId()) void this.router.navigate(['/appointments']);
  }

  protected load(): void {
    this.profileRequest.reload();
    this.contactRequest.reload();
  }

  private trackFailure(request: LoggedRequest, body: object): void {
    const { PAGE_LOAD } = USER_EVENT_TYPE;
    this.eventTrackingService.trackEvent(pageEvent(PAGE_LOAD, 'mechanic profile', 'error', request, body));
  }
}
