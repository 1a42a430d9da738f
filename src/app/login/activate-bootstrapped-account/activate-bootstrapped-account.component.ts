/*
 * Asks for an e-mail address and requests an activation link for it through the same
 * forgotPassword call that renews links elsewhere. A valid form leads to onSubmit, which clears
 * both messages, sends the address with the source from the page's own link, and sets one message
 * by the reply. The form is not held back in the meantime, so several requests can be under way at
 * once.
 */
import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ActivatedRoute } from '@angular/router';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { emailRule } from '../../shared/forms/email-rule';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { describePage } from '../../shared/page-description';

/** Sends a link to the owner of an account that was created in advance, so that they can activate it. */
@Component({
  selector: 'app-activate-bootstrapped-account',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
  ],
  template: `
    <section class="page-small">
      <h1>Activate Account</h1>
      @if (error()) {
        <app-error />
      }
      <div class="card">
        <h2>We'll send you an email with a link to activate your account.</h2>
        @if (success()) {
          <p class="notice notice-success" role="status">
            Email sent. Check your email for a link to activate your account.
          </p>
        }
        <form [formRoot]="forgotPasswordForm">
          <mat-form-field>
            <mat-label>Email</mat-label>
            <input matInput type="email" autocomplete="email" [formField]="forgotPasswordForm.email" />
            <mat-error>Please enter a valid email</mat-error>
          </mat-form-field>
          <div class="button-row">
            <button matButton="filled" class="accent">Send email</button>
          </div>
        </form>
      </div>
    </section>
  `,
})
export class ActivateBootstrappedAccountComponent {
  private readonly userService = inject(UserService);

  /** Where the account's owner comes from, according to the link. */
  private readonly source = inject(ActivatedRoute).snapshot.queryParamMap.get('source') ?? undefined;

  /**
   * Both start as false, so neither message shows before the first answer. They are separate
   * signals, not two sides of one, because requests can overlap.
   */
  protected readonly error = signal(false);
  protected readonly success = signal(false);

  protected readonly forgotPasswordForm = form(
    signal({ email: '' }),
    (path) => {
      // The action runs only if the address passes both rules, so onSubmit doesn't check it again.
      required(path.email);
      emailRule(path.email);
    },
    // The form does not wait for the answer, so somebody who gets no e-mail can press again at once.
    { submission: { action: async () => void this.onSubmit() } },
  );

  constructor() {
    describePage('Vidadi - Activate Account');
  }

  private async onSubmit(): Promise<void> {
    // Messages of an earlier press go away at once, so that an old 'Email sent' isn't taken for
    // the answer to this one.
    this.error.set(false);
    this.success.set(false);
    // The address is read at the moment of the press; typing on while the request is under way
    // doesn't change it. A link that names no source leaves that field undefined.
    const request = { source: this.source, email: this.forgotPasswordForm.email().value() };
    // A failed request arrives as an empty reply and not as an exception, which is why the reply
    // alone decides between the two messages.
    const reply = await answerOf(
      this.userService.forgotPassword(request, 'ActivateBootstrappedAccountComponent'),
    );
    // After two presses with different results, both messages show.
    (reply ? this.success : this.error).set(true);
  }
}
