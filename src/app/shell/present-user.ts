/*
 * Turns the sign-in state, the user's data and some stored values into signals, and derives from
 * them what the templates ask for. The derived values follow by themselves when a source changes,
 * so nothing here has to be refreshed by hand.
 */
import { computed, inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';
import { QUOTE_BUTTON_LABEL } from '../core/constants/display';
import { AuthService } from '../core/session/auth.service';
import { UserService } from '../core/user/user.service';
import { UtilitiesService } from '../core/utilities/utilities.service';

/** Knows who uses the client, for the header, the menus and the footer. */
@Service()
export class PresentUser {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly utilitiesService = inject(UtilitiesService);

  /**
   * With requireSync the observable must emit on subscription, or toSignal throws. In return the
   * signal never holds undefined.
   */
  readonly loggedIn = toSignal(this.authService.loggedInObservable(), { requireSync: true });
  readonly user = this.userService.user;
  readonly market = toSignal(this.userService.market, { requireSync: true });

  /** Stored values are not signals, so they are read again at every sign-in and sign-out. */
  private readonly stored = toSignal(
    this.authService.loggedInObservable().pipe(
      map(() => ({
        loginName: this.utilitiesService.getLocal('loginName') ?? '',
        overlord: this.authService.administratorToken() !== null,
      })),
    ),
    { requireSync: true },
  );

  readonly loginName = computed(() => this.stored().loginName);
  readonly isFleetUser = computed(() => this.loggedIn() && this.user().fleet === true);
  /**
   * Either one is enough, so this stays true with a stored administrator token even if the present
   * user lacks the flag.
   */
  readonly mayUseOtherAccounts = computed(() => this.stored().overlord || this.user().overlord === true);
  readonly quoteLabel = computed(() =>
    this.user().fleet ? QUOTE_BUTTON_LABEL.fleetLabel : QUOTE_BUTTON_LABEL.getQuoteLabel,
  );
  /**
   * Visitors who are not signed in begin at a page of their own.
   */
  readonly quotePage = computed(() => (this.loggedIn() ? '/book' : '/book/newuser'));
}
