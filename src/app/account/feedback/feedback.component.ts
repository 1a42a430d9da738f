/*
 * Collects a comment on a rated job and sends it, keeping the draft across a reload of the tab.
 * The job and score come from UserService or, failing that, from the stored draft, and stay fixed
 * in begun for the life of the component. Without both of them the constructor sends the visitor
 * elsewhere. The draft is written whenever the visibility of the page changes, and removed when
 * the component is destroyed.
 */
import { Component, DestroyRef, DOCUMENT, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Router } from '@angular/router';
import { fromEvent } from 'rxjs';
import { AskOnce } from '../../core/requests/ask-once';
import { reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { SETTINGS } from '../../platform/settings';
import { UserService } from '../../core/user/user.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { storeInTab, restoreFromTab } from '../../core/utilities/tab-record';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { describePage } from '../../shared/page-description';

/** What the page stores, so that it is there after a reload. */
interface BegunFeedback {
  readonly userId: number | null;
  readonly jobId: string;
  readonly score: string;
  readonly message: string;
}

const STORED = 'begunFeedback';

/** Asks a customer what would have made a job better. They have just rated it through a link that Vidadi sent. */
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
  /**
   * begin() uses userService and inject(), so it has to run as a field initializer placed after
   * that field. The fields below in turn read its result.
   */
  private readonly begun = this.begin();

  protected readonly score = Number(this.begun.score);
  /**
   * The texts are tested, not the number: Number('') is 0, so a missing score would look like a
   * score of 0.
   */
  protected readonly hasJob = !isEmpty(this.begun.jobId) && !isEmpty(this.begun.score);
  protected readonly success = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);

  protected readonly feedbackForm = form(
    signal({ message: this.begun.message }),
    (path) => {
      required(path.message);
    },
    { submission: { action: () => this.send() } },
  );

  constructor() {
    describePage('Vidadi - Feedback', 'Leave Feedback About Your Vidadi Experience');
    // This is the last event that a page gets before a reload.
    fromEvent(document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.storeDraft());
    // Leaving for another route destroys the component and drops the draft. A reload does not run
    // this, so the draft is still there afterwards.
    inject(DestroyRef).onDestroy(() => storeInTab(STORED, null));
    if (this.hasJob) return;
    // The app changes the route within the running page, while the website loads its start page
    // anew.
    if (inject(SETTINGS).app) void inject(Router).navigateByUrl('/appointments');
    else inject(DOCUMENT).location.assign('/');
  }

  private begin(): BegunFeedback {
    const userId = inject(AuthService).getUserIdFromToken();
    const { jobId = '', userServiceRating: score = '' } = this.userService;
    const stored = restoreFromTab<BegunFeedback>(STORED);
    // A job in the service wins over a stored one. The draft must also belong to the same user:
    // one stored for user 5 is ignored for user 7. If nothing is stored, undefined differs even
    // from a null id, and an empty record results.
    return !jobId && stored?.userId === userId ? stored : { userId, jobId, score, message: '' };
  }

  private storeDraft(): void {
    // After a successful send this is false, so the sent text does not come back with a reload.
    const isOpen = this.hasJob && !this.success();
    // The form value is spread last, so the message typed by now replaces the one the page began
    // with.
    storeInTab(STORED, isOpen ? { ...this.begun, ...this.feedbackForm().value() } : null);
  }

  private async send(): Promise<void> {
    this.error.set(null);
    const { message: comment } = this.feedbackForm().value();
    const feedback = { refId: this.begun.jobId, comment, topic: 'job feedback' };
    const outcome = await this.askOnce.ask<object>({
      what: 'your feedback',
      send: () => this.userService.feedback(feedback),
    });
    // A failure leaves the form as it is, so the customer can send the same text again.
    if (outcome.is === 'done') this.success.set(true);
    else this.error.set(reasonFor(outcome, {}));
  }
}
