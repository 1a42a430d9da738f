import { Component, DestroyRef, DOCUMENT, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { replyOf } from '../../core/requests/reply-of';
import { SETTINGS } from '../../core/settings';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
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
  private readonly destroyRef = inject(DestroyRef);
  private readonly jobId = this.userService.jobId ?? '';

  protected readonly score = Number(this.userService.userServiceRating);
  protected readonly hasJob = !isEmpty(this.jobId) && !isEmpty(this.userService.userServiceRating);
  protected readonly success = signal(false);
  protected readonly error = signal(false);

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
    this.error.set(false);
    const { message: comment } = this.feedbackForm().value();
    const feedback = { refId: this.jobId, comment, topic: 'job feedback' };
    const { responseCode } = await replyOf(this.userService.feedback(feedback));
    if (this.destroyRef.destroyed) return;
    const isSent = responseCode === RESPONSE_CODE.SUCCESS;
    this.success.set(isSent);
    this.error.set(!isSent);
  }
}
