/*
 * Sets a new password through one form whose submission can take two routes. With a link, the
 * token is first exchanged for a session and the backend then changes the password. Without one,
 * the identity service makes the change, and the backend steps in only for sessions which that
 * service does not know. The address of the person concerned is looked up once, during
 * construction, and the same promise serves the template, the backend change and the request for
 * another link. Both routes report through the same signals, and a success leads to the account
 * page.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { form, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { Router, RouterLink } from '@angular/router';
import { from } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { answerOf, replyOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { UserService } from '../../core/user/user.service';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import type { IdentityError } from '../../platform/identity/identity.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { NewPasswordFieldsComponent } from '../../shared/forms/new-password-fields.component';
import { newPasswordRules } from '../../shared/forms/new-password-rules';
import { PasswordFieldComponent } from '../../shared/forms/password-field.component';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { PasswordLink } from '../password-link/password-link';

/** Changes the password of the signed-in user, or of the user whom a link names. */
@Component({
  selector: 'app-resetpassword',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormRoot,
    MatButton,
    NewPasswordFieldsComponent,
    PasswordFieldComponent,
    RouterLink,
    VidadiSpinnerComponent,
  ],
  providers: [PasswordLink],
  templateUrl: './reset-password.component.html',
})
export class ResetPasswordComponent {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly link = inject(PasswordLink);

  /** People who come with a link have forgotten their old password. */
  protected readonly hasLink = this.link.token !== '';
  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly success = signal(false);
  protected readonly expiredToken = signal(false);
  protected readonly resendSuccess = signal(false);

  protected readonly passwordForm = form(
    signal({ oldPassword: '', password: '', passwordConfirm: '' }),
    (path) => {
      // With a link the old password may stay empty, so its initial '' does not block the
      // submission.
      required(path.oldPassword, { when: () => !this.hasLink });
      newPasswordRules(path.password, path.passwordConfirm);
    },
    { submission: { action: () => this.onSubmit() } },
  );

  /**
   * Started while the fields are initialised, so the services, `link` and `hasLink` must be
   * declared above it. All who await it share one lookup, and '' means that no address was found.
   */
  private readonly email = this.findEmail();
  protected readonly username = toSignal(from(this.email), { initialValue: '' });

  constructor() {
    describePage('Vidadi - Reset Password');
    // Checks the link at once, so that an expired one shows before anything is typed.
    if (this.hasLink) void this.openLink();
  }

  /**
   * Has another e-mail sent to the address found at construction. `busy` goes down before the
   * outcome is looked at, so it ends after a refusal as well.
   */
  protected async getNewLink(): Promise<void> {
    this.begin();
    const email = await this.email;
    const request = this.userService.forgotPassword({ email }, 'ResetPasswordComponent');
    const reply = await answerOf(request);
    this.busy.set(false);
    if (reply) return this.resendSuccess.set(true);
    this.error.set({
      message: 'We were unable to send an email to your account. Please refresh the page and try again.',
    });
  }

  private async onSubmit(): Promise<void> {
    this.begin();
    // `&&` keeps the password from being sent when the link is refused. `openLink` normally gets
    // the answer of the constructor's call again. Only if that exchange failed does submitting
    // start a new one.
    const changed = this.hasLink
      ? (await this.openLink()) && (await this.changeVidadiPassword())
      : await this.changePassword();
    // The user may have left during the requests. Going on would show a message and navigate away
    // from the page they have moved to.
    if (this.destroyRef.destroyed) return;
    this.busy.set(false);
    // Nothing to show here: the step that failed has already set `error` or `expiredToken`.
    if (!changed) return;
    this.success.set(true);
    this.snackBar.show('Password updated successfully', 3);
    // "Back" must not lead to a link that has been used.
    await this.router.navigate(['/account'], { replaceUrl: true });
  }

  /** Returns whether the link allows a new password, and shows why if it doesn't. */
  private async openLink(): Promise<boolean> {
    const answer = await this.link.open();
    // The answer may be as old as the page. If the link gave 'replaced' on opening and the form is
    // submitted after the new session's token has run out, 'replaced' comes back, but the second
    // condition makes it count as expired. 'kept' does not go through this check.
    this.expiredToken.set(
      answer === 'expired' || (answer === 'replaced' && !this.authService.tokenNotExpired()),
    );
    // The empty record marks an error that has no message of its own.
    if (answer === 'failed') this.error.set({});
    return answer !== 'failed' && !this.expiredToken();
  }

  /**
   * Tries the identity service first. Its refusals are shown with their own message, except
   * NOT_AUTHENTICATED, which hands the change to the backend.
   */
  private async changePassword(): Promise<boolean> {
    const { oldPassword, password } = this.passwordForm().value();
    try {
      await this.authService.changePassword({ oldPassword, password });
      this.trackChange('success - user password');
      return true;
    } catch (refusal) {
      // Nothing is tracked before this return, since `changeVidadiPassword` tracks the backend's
      // answer itself.
      if (refusal === AUTH_ERROR.NOT_AUTHENTICATED) return this.changeVidadiPassword();
      const { message } = refusal as IdentityError;
      this.error.set({ message });
      this.trackChange(message || 'error');
      return false;
    }
  }

  /** Changes the password through the backend, for sessions that the identity service does not know. */
  private async changeVidadiPassword(): Promise<boolean> {
    const { password } = this.passwordForm().value();
    const username = await this.email;
    if (!username) {
      // The backend could change the password of the account's owner in place of the second person's.
      this.error.set({});
      return false;
    }
    const request = this.userService.changePassword({ username, password });
    // `destroyRef` is passed explicitly because the code after an `await` no longer runs in an
    // injection context, where `takeUntilDestroyed` could find it by itself.
    const { responseCode } = await replyOf(request.pipe(takeUntilDestroyed(this.destroyRef)));
    // A request cut off by leaving the page is no outcome, so it must be neither shown nor tracked
    // as an error.
    if (this.destroyRef.destroyed) return false;
    const changed = responseCode === RESPONSE_CODE.SUCCESS;
    if (!changed) this.error.set({});
    this.trackChange(changed ? 'success - user password' : 'error - user password', { username });
    return changed;
  }

  /**
   * Returns the e-mail address of the person whose password is changed. The second person on an account has to be
   * looked up.
   */
  private async findEmail(): Promise<string> {
    // The link's token comes first: somebody else may be signed in on this device, and their
    // address must not be used.
    if (this.hasLink) return this.authService.getEmailFromToken(this.link.token);
    const sidekickId = this.authService.getSidekickIdFromToken();
    // An id of 0 or less stands for the account's owner, whose address is already at hand. With an
    // id of 12, say, the backend is asked and the first sidekick's address is taken, or '' if the
    // list is empty.
    if (sidekickId <= 0) return this.userService.user().email ?? '';
    const reply = await answerOf(this.userService.getSidekickUser());
    if (reply) return reply.sidekicks?.[0]?.email ?? '';

    this.error.set({
      message:
        'Uh oh! It looks like we had a bit of trouble finding your user information. Please try again!',
    });
    // The ids go into the event because there is no address to tell whose lookup failed. The
    // promise still resolves, with '', and `changeVidadiPassword` stops at that value.
    const account = { sidekickId, userId: this.authService.getUserIdFromToken() };
    const label = 'error calling getsidekicks';
    this.eventTrackingService.trackEvent(
      pageEvent(
        USER_EVENT_TYPE.PAGE_LOAD,
        'reset password',
        label,
        this.userService.getSidekickUser,
        account,
      ),
    );
    return '';
  }

  private trackChange(label: string, account = {}): void {
    this.eventTrackingService.trackEvent(
      pageEvent(
        USER_EVENT_TYPE.SUBMIT,
        'reset user password',
        label,
        this.userService.changePassword,
        account,
      ),
    );
  }

  /**
   * Clears what the last attempt has shown. `expiredToken` stays, since `openLink` works it out
   * anew, and each caller has to lower `busy` itself.
   */
  private begin(): void {
    this.busy.set(true);
    this.error.set(null);
    this.resendSuccess.set(false);
  }
}
