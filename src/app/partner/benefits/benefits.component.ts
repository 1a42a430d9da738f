/*
 * Loads one membership as soon as the page is created and shows its name and benefits. The
 * membership and isLoading signals together choose between the content, a spinner and an error.
 * The retry button in the error runs the same load again.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { describePage } from '../../shared/page-description';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BenefitListComponent } from '../membership/benefit-list.component';
import type { Membership } from '../membership/membership';
import { MembershipService } from '../membership/membership.service';

/** Shows what the membership of the signed-in member includes. */
@Component({
  selector: 'app-benefits',
  imports: [
    BenefitListComponent,
    ErrorComponent,
    MatButton,
    RouterLink,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    <section class="page-narrow">
      <h1>{{ membership()?.name ?? 'Your membership' }}</h1>
      @if (membership(); as membership) {
        @if (membership.benefits?.length) {
          <div class="card"><app-benefit-list [benefits]="membership.benefits ?? []" /></div>
        }
      } @else if (isLoading()) {
        <app-vidadi-spinner diameter="90" />
      } @else {
        <app-error>
          <app-try-again (pressed)="load()" />
        </app-error>
      }
      <a matButton="filled" class="accent" routerLink="/book">Book Appointment</a>
    </section>
  `,
})
export class BenefitsComponent {
  private readonly membershipService = inject(MembershipService);
  private readonly user = inject(UserService).user;

  /**
   * Undefined both before a reply and after one without a membership; isLoading tells the two
   * apart. The template checks this signal first, so a membership that is present wins over the
   * spinner.
   */
  protected readonly membership = signal<Membership | undefined>(undefined);
  protected readonly isLoading = signal(false);

  constructor() {
    describePage('Vidadi - Benefits');
    void this.load();
  }

  protected async load(): Promise<void> {
    this.isLoading.set(true);
    // The ids are read at each call, so a retry uses the user as it is then.
    const { memberId, membershipCode } = this.user();
    const reply = await replyOf(this.membershipService.getMembership({ memberId, membershipCode }));
    // A reply without a membership leaves undefined here. Once isLoading is false as well, the
    // template falls through to the error and its retry button.
    this.membership.set(reply.membership);
    this.isLoading.set(false);
  }
}
