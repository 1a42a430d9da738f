/*
 * Runs a sign-in in up to two steps: e-mail and password, then a new password if the reply to the
 * first step demands one. Each submission clears the old error, waits for UserService, and stops
 * if the component has been destroyed meanwhile. The reply then leads to a session, a shown error,
 * the second step or the forgot-password page. The second step finishes the sign-in that the first
 * has begun, so it depends on that order. A finished sign-in is announced through an output, and
 * what opens next is left to the host.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE, UserEventType } from '../../core/constants/user-event-type';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import {
  hasSession,
  LoginCredentials,
  NOT_A_CUSTOMER,
  SignInResult,
} from '../../core/session/sign-in-result';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { CredentialStore } from '../../platform/credentials/credential-store';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import { IdentityService } from '../../platform/identity/identity.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { emailRule } from '../../shared/forms/email-rule';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { NewPasswordFieldsComponent } from '../../shared/forms/new-password-fields.component';
import { newPasswordRules } from '../../shared/forms/new-password-rules';
import { PasswordFieldComponent } from '../../shared/forms/password-field.component';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';

const COMPONENT = 'LoginComponent';
const PATH = 'user/login';
const EXPIRED = 'Session expire, please try login again';

/** Signs a user in. The host decides which page opens then. */
@Component({
  selector: 'app-login',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    NewPasswordFieldsComponent,
    PasswordFieldComponent,
    WaitingTextComponent,
  ],
  templateUrl: './login.component.html',
  styleUrl: './login.component.scss',
})
export class LoginComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  /**
   * Values to start with. The login page passes an invited e-mail address with an empty password.
   */
  readonly loginData = input<LoginCredentials>({ username: '', password: '' });
  /** The CSS class of the forms. Bind it: as a plain attribute it would also style this component's own element. */
  readonly class = input('');
  /**
   * Emitted once a reply has brought a session, before the event is tracked. The login page then
   * navigates, and the login dialog closes and returns true.
   */
  readonly success = output();
  readonly clickSignUp = output();

  protected readonly staysSignedIn = inject(CredentialStore).outlivesPage;
  protected readonly error = signal<ErrorRecord | null>(null);
  /** The identity service wants a new password before it lets the user in. */
  protected readonly resetRequired = signal(false);

  /**
   * A writable copy for the form: typing changes this signal and leaves the host's object alone,
   * while a new loginData object from the host replaces what has been typed.
   */
  private readonly credentials = linkedSignal(() => ({ ...this.loginData() }));
  protected readonly loginForm = form(
    this.credentials,
    (path) => {
      required(path.username);
      emailRule(path.username);
      required(path.password);
    },
    { submission: { action: () => this.submitLogin() } },
  );

  protected readonly passwordForm = form(
    signal({ newPassword: '', passwordConfirm: '' }),
    (path) => {
      newPasswordRules(path.newPassword, path.passwordConfirm);
    },
    { submission: { action: () => this.onResetPasswordSubmit() } },
  );

  /**
   * Derived from both forms, so it falls back to false when the promise of an action settles. The
   * early returns below therefore need no clean-up of their own.
   */
  protected readonly busy = computed(() => this.loginForm().submitting() || this.passwordForm().submitting());

  constructor() {
    inject(IdentityService).prepare();
    // A late answer must not sign in somebody who has left the form.
    this.destroyRef.onDestroy(() => this.busy() && this.authService.abandonSignIn());
  }

  /**
   * Sorts the reply by the first case that fits: no answer, new password demanded, denied,
   * session, password reset demanded, anything else. The demand for a new password comes before
   * the response code is looked at.
   */
  protected async submitLogin(): Promise<void> {
    this.error.set(null);
    const result = await answerOf(this.userService.login(this.credentials()));
    // The component can be destroyed during the wait, and emitting from a destroyed output throws
    // an error.
    if (this.destroyRef.destroyed) return;
    if (!result) return this.giveUp('Sorry, a problem has occurred. Please try again.');
    const { responseCode, message, name } = result;
    if (result.challengeName === AUTH_ERROR.NEW_PASSWORD_REQUIRED) return this.showStep(true);
    if (isDenied(responseCode)) return this.deny(responseCode);
    if (hasSession(result)) {
      this.success.emit();
      return this.trackSuccess(USER_EVENT_TYPE.LOGIN, responseCode);
    }
    // Returning the promise keeps the form submitting, and so busy, until the code has been
    // requested and the next page has opened.
    if (name === AUTH_ERROR.PASSWORD_RESET_REUIRED) return this.onPasswordResetRequired();
    this.fail(message, USER_EVENT_TYPE.LOGIN, responseCode);
  }

  protected forgotPassword(): void {
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', USER_EVENT_TYPE.CLICK_FORGOT_PASSWORD);
    void this.router.navigate(['/forgotpassword']);
  }

  protected showStep(resetRequired: boolean): void {
    this.resetRequired.set(resetRequired);
    // The pressed button has disappeared with its step.
    const firstField = resetRequired ? this.passwordForm.newPassword : this.loginForm.username;
    // The field of the other step is rendered only after the signal has changed, so focus has to
    // wait for that. The injector is passed because this runs after an await or an event, outside
    // an injection context, where afterNextRender would throw.
    afterNextRender(() => firstField().focusBoundControl(), { injector: this.injector });
  }

  private async onResetPasswordSubmit(): Promise<void> {
    this.error.set(null);
    const { newPassword } = this.passwordForm().value();
    const result = await answerOf(this.userService.completeLogin({ newPassword }));
    if (this.destroyRef.destroyed) return;
    if (!result) return this.giveUp(EXPIRED, 401);
    if (isDenied(result.responseCode)) return this.deny(result.responseCode);
    // A reply without a session counts as an expired sign-in, and is tracked with 401 whatever
    // code it carried.
    if (!hasSession(result)) return this.fail(EXPIRED, USER_EVENT_TYPE.LOGIN, 401);
    this.success.emit();
    // A host that keeps this component open gets the first step back. Unlike showStep, this moves
    // no focus.
    this.resetRequired.set(false);
    // Tracked as a forgotten password and not as a login, since a new password was set on the way.
    this.trackSuccess(USER_EVENT_TYPE.FORGOT_PASSWORD, RESPONSE_CODE.SUCCESS);
    this.snackBar.show('Password updated successfully', 3);
  }

  /**
   * Sends a code for a new password, which this account needs before its user can sign in, and opens the page for it.
   */
  private async onPasswordResetRequired(): Promise<void> {
    const { username } = this.credentials();
    try {
      await this.authService.forgotPassword(username);
      // Somebody who has left the form in the meantime must not be pulled to another page.
      if (this.destroyRef.destroyed) return;
      // The forgot-password page takes this address as a sign that a code was just sent: it opens
      // at the step for the code and starts its countdown at 29 seconds.
      await this.router.navigate(['/forgotpassword'], { queryParams: { email: username } });
    } catch (failure) {
      // forgotPassword reports a refusal by rejecting, not by a reply as login does, hence the
      // catch.
      this.fail((failure as SignInResult).message, USER_EVENT_TYPE.RESET_PASSWORD_REQUIRED, 401);
    }
  }

  /** Ends the sign-in. It may have opened a session by now, but without its user's record. */
  private giveUp(message: string, responseCode?: number): void {
    // The user is being led to the page that activates their account, which needs the session.
    if (this.userService.currentLocationRequested === '/activateaccount') return;
    // Comes after the check above, because giving up there would take away the session that the
    // activation page needs.
    this.userService.giveUpSignIn();
    this.fail(message, USER_EVENT_TYPE.LOGIN, responseCode);
  }

  /**
   * Hands the response code to the error display instead of a message. The tracked label is the
   * same for both denied codes.
   */
  private deny(responseCode?: number): void {
    this.error.set({ header: 'Oops!', responseCode });
    this.trackError('error - invalid username or password', USER_EVENT_TYPE.LOGIN, responseCode);
  }

  /**
   * The fallback text is meant for tracking alone: without a message, the label is "error" and the
   * error record keeps an undefined message.
   */
  private fail(message: string | undefined, eventType: UserEventType, responseCode?: number): void {
    this.error.set({ header: 'Oops!', message });
    this.trackError(message || 'error', eventType, responseCode);
  }

  private trackSuccess(eventType: UserEventType, responseCode?: number): void {
    const { username } = this.credentials();
    this.eventTrackingService.trackSuccessEvent(
      COMPONENT,
      'success',
      { path: PATH, eventType },
      username,
      responseCode,
    );
  }

  private trackError(label: string, eventType: UserEventType, responseCode?: number): void {
    const { username } = this.credentials();
    this.eventTrackingService.trackErrorEvent(
      COMPONENT,
      label,
      { path: PATH, eventType },
      username,
      responseCode,
    );
  }
}

/**
 * Two codes count as a denial. A reply without a code does not, and goes on to the later checks.
 */
function isDenied(responseCode?: number): boolean {
  return responseCode === RESPONSE_CODE.ACCESS_DENIED || responseCode === NOT_A_CUSTOMER;
}
