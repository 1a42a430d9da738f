/*
 * Tells the user roughly how long the maintenance will still last and lets them ask the backend
 * whether it is over. The first estimate comes from the state of the navigation that led here,
 * later ones from the replies to the button's request. Both go through one method that turns an
 * end date into a rough wording. A reply that does not announce maintenance ends the wait and
 * opens the appointments.
 */
import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { replyOf } from '../../../core/requests/reply-of';
import { SETTINGS } from '../../../platform/settings';
import { UserService } from '../../../core/user/user.service';
import { timestampFromDate } from '../../../core/utilities/dates';
import { describePage } from '../../../shared/page-description';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { isMaintenanceReply } from '../../maintenance-reply';

/** Covers the client while the backend is down for maintenance. */
@Component({
  selector: 'app-site-maintenance',
  imports: [MatButton, VidadiSpinnerComponent],
  template: `
    <img src="images/vidadi-logo-horizontal-light.svg" alt="Vidadi Logo" width="217" height="60" />
    <h1>We're getting some upgrades!</h1>
    <p class="time-left">
      We should be back in <strong>{{ timeLeft() }}</strong>
    </p>
    <button matButton="filled" class="accent" type="button" (click)="checkMaintenance()">
      @if (busy()) {
        <app-vidadi-spinner diameter="42" />
      } @else {
        Reload
      }
    </button>
    <p>For immediate assistance, call</p>
    <a [href]="'tel:+1' + supportPhone.replaceAll('-', '')">{{ shownPhone }}</a>
  `,
  styleUrl: './site-maintenance.component.scss',
  host: { class: 'on-brand' },
})
export class SiteMaintenanceComponent {
  private readonly userService = inject(UserService);
  private readonly router = inject(Router);

  /**
   * Stays on screen until an end date is known, since neither the navigation state nor a reply has
   * to carry one.
   */
  protected readonly timeLeft = signal('1 hour');
  protected readonly busy = signal(false);
  protected readonly supportPhone = inject(SETTINGS).supportPhone;
  /**
   * Puts a leading area code in brackets, so 800-555-0100 is shown as (800) 555-0100. A number
   * that does not begin with three digits and a hyphen stays as it is.
   */
  protected readonly shownPhone = this.supportPhone.replace(/^(\d{3})-/, '($1) ');

  constructor() {
    describePage('Vidadi - Site Maintenance');
    const state = inject(Location).getState() as { endDate?: string } | null;
    this.expectEnd(state?.endDate);
  }

  protected async checkMaintenance(): Promise<void> {
    this.busy.set(true);
    const reply = await replyOf(this.userService.validateLocation({}, 'SiteMaintenanceComponent'));
    this.busy.set(false);
    // A reply without an end date leaves the earlier estimate in place.
    if (isMaintenanceReply(reply)) return this.expectEnd(reply.maintenanceEnd);
    await this.router.navigateByUrl('/appointments');
  }

  private expectEnd(endDate?: string): void {
    if (endDate) this.timeLeft.set(roughly(timestampFromDate(endDate) - Date.now()));
  }
}

/**
 * The limits are 22, 37, 52 and 75 minutes, so 25 minutes left read as "about 30 minutes". An end
 * that has already passed gives a negative number and falls under the first limit.
 */
function roughly(milliseconds: number): string {
  if (milliseconds < 1_320_000) return 'about 15 minutes';
  if (milliseconds < 2_220_000) return 'about 30 minutes';
  if (milliseconds < 3_120_000) return 'roughly 45 minutes';
  return milliseconds < 4_500_000 ? 'an hour or so' : 'a few hours';
}
