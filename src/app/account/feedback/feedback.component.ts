import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { AskOnce } from '../../core/requests/ask-once';
import { reasonFor } from '../../core/requests/outcome';
import { SETTINGS } from '../../core/settings';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { describePage } from '../../shared/page-description';

/** Asks a customer who has just rated a job through a link of ours what would have made it better. */
@Component({
  selector: 'app-feedback',
  imports: [
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
  ],
  templateUrl: './feedback.component.html',
})
export class FeedbackComponent {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  private readonly jobId = this.userService.jobId ?? '';

  protected readonly score = Number(this.userService.userServiceRating);
  protected readonly hasJob = !isEmpty(this.jobId) && !isEmpty(this.userService.userServiceRating);
  protected readonly success = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly feedbackForm = form(
    signal({ message: '' }),
    (path) => {
      required(path.message);
    },
    { submission: { action: () => this.send() } },
  );

  constructor() {
    describePage('Vidadi - Feedback', 'Leave Feedback About Your Vidadi Experience');
    if (this.hasJob) return;
    if (inject(SETTINGS).app) void inject(Router).navigateByUrl('/appointments');
    else inject(DOCUMENT).location.assign('/');
  }

  private async send(): Promise<void> {
    this.error.set(null);
    const { message: comment } = this.feedbackForm().value();
    const feedback = { refId: this.jobId, comment, topic: 'job feedback' };
    const outcome = await this.askOnce.ask<object>({
      what: 'your feedback',
      send: () => this.userService.feedback(feedback),
    });
    if (outcome.is === 'done') this.success.set(true);
    else this.error.set(reasonFor(outcome, {}));
  }
}
