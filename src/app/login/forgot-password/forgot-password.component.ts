import { afterNextRender, Component, DestroyRef, effect, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, maxLength, pattern, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ActivatedRoute, Router } from '@angular/router';
import { faKey } from '@fortawesome/free-solid-svg-icons/faKey';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { notesOfPage, noteWithPage } from '../../core/utilities/history-notes';
import { AUTH_ERROR } from '../../platform/identity/auth-error';
import type { IdentityError } from '../../platform/identity/identity.service';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { emailRule } from '../../shared/forms/email-rule';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { NewPasswordFieldsComponent } from '../../shared/forms/new-password-fields.component';
import { newPasswordRules } from '../../shared/forms/new-password-rules';
import { NoSpacesDirective } from '../../shared/forms/no-spaces.directive';
import { describePage } from '../../shared/page-description';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { WaitingTextComponent } from '../../shared/waiting-text/waiting-text.component';
import { IconComponent } from '../../shared/widgets/icon.component';

const COMPONENT = 'ForgotPasswordComponent';
const REQUEST = { path: 'user/forgotpassword', eventType: USER_EVENT_TYPE.FORGOT_PASSWORD };
const SECONDS_BETWEEN_CODES = 29;

/** To whom a code was sent, and when. */
interface CodeNote {
  readonly email: string;
  readonly codeSentAt: number;
}

/** Lets somebody who cannot sign in set a new password, with a code that is sent by e-mail. */
@Component({
  selector: 'app-forgot-password',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    IconComponent,
    FormField,
    FormRoot,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    NewPasswordFieldsComponent,
    NoSpacesDirective,
    WaitingTextComponent,
  ],
  templateUrl: './forgot-password.component.html',
  styleUrl: './forgot-password.component.scss',
})
export class ForgotPasswordComponent {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly router = inject(Router);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);

  protected readonly icons = { key: faKey };
  protected readonly busy = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  /** A code is on its way. */
  protected readonly success = signal(false);
  /** The form asks for the code and a new password, and no longer for the e-mail address. */
  protected readonly resetRequired = signal(false);
  /** Seconds until another code can be sent. */
  protected readonly counter = signal(0);

  private readonly formData = signal({ email: '' });
  protected readonly forgotPasswordForm = form(
    this.formData,
    (path) => {
      required(path.email);
      emailRule(path.email);
    },
    { submission: { action: () => this.onSubmit() } },
  );

  protected readonly passwordForm = form(
    signal({ verificationCode: '', newPassword: '', passwordConfirm: '' }),
    (path) => {
      required(path.verificationCode);
      maxLength(path.verificationCode, 6);
      pattern(path.verificationCode, /^\d*\.?\d*$/);
      newPasswordRules(path.newPassword, path.passwordConfirm);
    },
    { submission: { action: () => this.onResetPasswordSubmit() } },
  );

  /** Once a code has been refused, every later error has the same header. */
  private errorHeader = '';

  constructor() {
    describePage('Vidadi - Forgot Password');
    // Each timer counts one second: so there is never a second countdown, and none once the page is left.
    effect((onCleanup) => {
      const seconds = this.counter();
      if (seconds === 0) return;
      const timer = setTimeout(() => this.counter.set(seconds - 1), 1000);
      onCleanup(() => clearTimeout(timer));
    });
    // After a reload, the e-mail address is no longer part of the page's address, but was noted with the page.
    const { email, codeSentAt } = notesOfPage<CodeNote>();
    if (email) this.expectCode(email, codeSentAt);
    const query = inject(ActivatedRoute).queryParamMap.pipe(takeUntilDestroyed());
    query.subscribe((params) => {
      const linkedEmail = params.get('email');
      if (linkedEmail) this.expectCode(linkedEmail);
    });
  }

  protected async onSubmit(): Promise<void> {
    if (this.busy()) return;
    const { email } = this.formData();
    this.begin();
    const refusal = await refusalOf(this.authService.forgotPassword(email));
    if (this.destroyRef.destroyed) return;
    if (refusal?.name === AUTH_ERROR.USER_NOT_FOUND) return this.resetVidadiPassword(email);
    this.busy.set(false);
    if (refusal) return this.fail(401, refusal.message);
    this.expectCode(email);
  }

  protected showStep(resetRequired: boolean): void {
    this.resetRequired.set(resetRequired);
    if (!resetRequired) noteWithPage({ email: '' });
    // The pressed button has disappeared with its step.
    const firstField = resetRequired ? this.passwordForm.verificationCode : this.forgotPasswordForm.email;
    afterNextRender(() => firstField().focusBoundControl(), { injector: this.injector });
  }

  /** Sends a link instead of a code, for accounts that only the backend knows. */
  private async resetVidadiPassword(email: string): Promise<void> {
    const request = this.userService.forgotPassword({ email }, COMPONENT);
    const reply = await answerOf(request);
    if (this.destroyRef.destroyed) return;
    this.busy.set(false);
    if (!reply) return this.fail(401);
    this.snackBar.show('Email sent. Check your email for a link to reset your password.', 3);
  }

  private async onResetPasswordSubmit(): Promise<void> {
    if (this.busy()) return;
    const { email: username } = this.formData();
    const { verificationCode, newPassword } = this.passwordForm().value();
    this.begin();
    const refusal = await refusalOf(
      this.authService.forgotPasswordSubmit({ username, verificationCode, newPassword }),
    );
    if (this.destroyRef.destroyed) return;
    this.busy.set(false);
    if (refusal) {
      this.errorHeader = 'Oops!';
      return this.fail(400, refusal.message);
    }
    this.eventTrackingService.trackSuccessEvent(
      COMPONENT,
      'success',
      REQUEST,
      username,
      RESPONSE_CODE.SUCCESS,
    );
    this.snackBar.show('Password updated successfully', 3);
    noteWithPage({ email: '' });
    await this.router.navigate(['/login']);
  }

  /**
   * Shows the step for the code, and notes it with the page: phones load the page again when somebody comes back from
   * their e-mails with the code.
   */
  private expectCode(email: string, codeSentAt = Date.now()): void {
    noteWithPage({ email, codeSentAt } satisfies CodeNote);
    this.formData.set({ email });
    this.showStep(true);
    this.success.set(true);
    const seconds = Math.floor((Date.now() - codeSentAt) / 1000);
    this.counter.set(Math.max(SECONDS_BETWEEN_CODES - seconds, 0));
  }

  private begin(): void {
    this.busy.set(true);
    this.error.set(null);
    this.success.set(false);
  }

  private fail(responseCode: number, message?: string): void {
    this.error.set({ header: this.errorHeader, message });
    this.eventTrackingService.trackErrorEvent(
      COMPONENT,
      message || 'error',
      REQUEST,
      this.formData().email,
      responseCode,
    );
  }
}

/** Returns the error, or null if the identity service has accepted the request. */
function refusalOf(request: Promise<void>): Promise<IdentityError | null> {
  return request.then(
    () => null,
    (refusal: IdentityError) => refusal,
  );
}
