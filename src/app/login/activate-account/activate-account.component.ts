/*
 * Checks the link that brought the visitor here, then lets them choose a password and sends it.
 * The check starts in the constructor and is repeated on submit if it has not succeeded, because
 * no password may be sent before it has. Users and providers share the form but differ in the
 * request, in the tracking and in what follows success: users go to the login page, providers stay
 * and see a message. Signals for busy, error, expiry and success carry the state to the template.
 * Each step that waits checks afterwards whether the page has been left.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ACCOUNT_STATUS } from '../../core/constants/users';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { NewPasswordFieldsComponent } from '../../shared/forms/new-password-fields.component';
import { accountPasswordRules } from '../../shared/forms/new-password-rules';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { PasswordLink } from '../password-link/password-link';

/** Lets somebody whose account was created for them choose its first password. */
@Component({
  selector: 'app-activateaccount',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormRoot,
    MatButton,
    NewPasswordFieldsComponent,
    VidadiSpinnerComponent,
  ],
  providers: [PasswordLink],
  templateUrl: './activate-account.component.html',
})
export class ActivateAccountComponent {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly link = inject(PasswordLink);

  /** Technicians have another kind of account, which can't be activated in this client. */
  private readonly provider = Number(inject(ActivatedRoute).snapshot.queryParamMap.get('p')) === 1;
  /** Without a link, the account of the present session is the one to activate. */
  protected readonly email = this.authService.getEmailFromToken(this.link.token || undefined);

  protected readonly busy = signal(false);
  protected readonly error = signal(false);
  protected readonly success = signal(false);
  protected readonly expiredToken = signal(false);
  protected readonly resendSuccess = signal(false);

  protected readonly passwordForm = form(
    signal({ password: '', passwordConfirm: '' }),
    (path) => {
      // These rules also refuse the confirmation as long as the password itself is invalid.
      accountPasswordRules(path.password, path.passwordConfirm);
    },
    { submission: { action: () => this.onSubmit() } },
  );

  /** True once the link has been checked. No password is sent before that. */
  private mayChoose = false;

  constructor() {
    describePage('Vidadi - Activate Account');
    void this.start();
  }

  /**
   * Requests another e-mail for the same address. A null reply counts as failure, so exactly one
   * of the two messages is set. The expiry message is not touched here.
   */
  protected async getNewLink(): Promise<void> {
    this.begin();
    const request = this.userService.forgotPassword({ email: this.email }, 'ActivateAccountComponent');
    const reply = await answerOf(request);
    this.busy.set(false);
    this.resendSuccess.set(reply !== null);
    this.error.set(reply === null);
  }

  private async start(): Promise<void> {
    this.begin();
    // If the link is refused, openLink has already set the message, so only the permission is kept
    // here.
    this.mayChoose = await this.openLink();
    this.busy.set(false);
  }

  private async onSubmit(): Promise<void> {
    this.begin();
    // The link is opened again only if the earlier check did not succeed. After a failed check,
    // pressing the button is thus also the way to try again.
    this.mayChoose ||= await this.openLink();
    if (!this.mayChoose) return this.busy.set(false);

    const login = { username: this.email, password: this.passwordForm.password().value() };
    const request = this.provider
      ? this.userService.changeProviderPassword(login)
      : this.userService.changePassword(login);
    // Leaving the page ends the request's stream. The check after it then keeps a late answer from
    // logging out the session or moving the visitor away from wherever they are now.
    const { responseCode } = await replyOf(request.pipe(takeUntilDestroyed(this.destroyRef)));
    if (this.destroyRef.destroyed) return;
    if (responseCode !== RESPONSE_CODE.SUCCESS) {
      this.track('error');
      this.error.set(true);
      return this.busy.set(false);
    }

    // Reached only after the backend has accepted the password. The present session ends for both
    // kinds of account, so the new password is needed for the next login.
    this.userService.logout();
    this.track('success');
    if (this.provider) {
      this.success.set(true);
      return this.busy.set(false);
    }
    this.snackBar.show('Your account has been activated successfully', 3);
    await this.router.navigate(['/login']);
  }

  /** Returns whether a password can be chosen now, and shows why if it can't. */
  private async openLink(): Promise<boolean> {
    // Without a token there is nothing to open or to expire, and the form can be used right away.
    if (!this.link.token) return true;
    const answer = await this.link.open();
    if (this.destroyRef.destroyed) return false;
    // An account that is already active needs no first password. False is returned so that a
    // submit in progress stops as well.
    if (answer === 'kept' && this.userService.user().status === ACCOUNT_STATUS.ACTIVE) {
      await this.router.navigate(['/appointments']);
      return false;
    }
    this.error.set(answer === 'failed');
    // A link is expired if the answer says so, or if the token is past its time although opening
    // it gave another answer. After 'failed', the token isn't looked at, so the error and the
    // expiry message never show together: 'kept' with an old token sets only the expiry.
    this.expiredToken.set(
      answer === 'expired' || (answer !== 'failed' && !this.authService.tokenNotExpired(this.link.token)),
    );
    return !this.error() && !this.expiredToken();
  }

  /**
   * Every caller has to reset busy itself on the paths that stay on this page. The expiry is left
   * alone, since only openLink can judge it.
   */
  private begin(): void {
    this.busy.set(true);
    this.error.set(false);
    this.resendSuccess.set(false);
  }

  private track(outcome: 'success' | 'error'): void {
    // The request methods are passed uncalled, as a description of what was sent; tracking sends
    // no second password request.
    const [account, request] = this.provider
      ? ['provider', this.userService.changeProviderPassword]
      : ['user', this.userService.changePassword];
    // A provider's accepted password gives 'success - new provider password'.
    const label = `${outcome} - new ${account} password`;
    // The address was read when the component was created, so it is still there after the logout
    // that precedes tracking a success.
    const username = this.email;
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.SUBMIT, 'activate account', label, request, { username }),
    );
  }
}
