/*
 * Signs up the user named in the link's query parameters for the beta programme and shows whether
 * it worked. The parameters supply both the greeting and the user id of the request. The three
 * signals follow one attempt: isBusy holds back a second request, then either success or error is
 * set from the response code.
 */
import { Component, computed, ElementRef, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { describePage } from '../../shared/page-description';
import { throwConfetti } from './confetti';

/** Lets a fleet user who has been invited by a link sign up for the next fleet portal. */
@Component({
  selector: 'app-beta-fleet-signup',
  imports: [ErrorComponent, MatButton],
  templateUrl: './beta-fleet-signup.component.html',
  styleUrl: './beta-fleet-signup.component.scss',
})
export class BetaFleetSignupComponent {
  private readonly userService = inject(UserService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * With requireSync the signal has a value from the start and no undefined state, which works
   * because the route's parameter map emits on subscription.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  /**
   * Both names are needed: a link with a first name only still greets a "potential Beta User".
   */
  protected readonly name = computed(() => {
    const [firstName, lastName] = ['firstName', 'lastName'].map((field) => this.query().get(field));
    return firstName && lastName ? `${firstName} ${lastName}` : 'potential Beta User';
  });
  private readonly isBusy = signal(false);
  protected readonly success = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  constructor() {
    describePage('Vidadi - Early Access');
  }

  protected async signUp(): Promise<void> {
    throwConfetti(this.element);
    // Comes after the confetti, so every call bursts, but only one request runs at a time.
    if (this.isBusy()) return;
    this.isBusy.set(true);
    this.error.set(null);
    const userId = this.query().get('userId') ?? undefined;
    const request = { userId, ipAddress: '0.0.0.0', program: 'beta-fleet-3.0' };
    const { responseCode } = await replyOf(this.userService.subscribe(request));
    this.isBusy.set(false);
    if (responseCode === RESPONSE_CODE.SUCCESS) this.success.set(true);
    else this.error.set({});
  }
}
