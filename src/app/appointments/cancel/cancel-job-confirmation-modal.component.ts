import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required, validate } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { ErrorStateMatcher, MatOption, ShowOnDirtyErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatSelect } from '@angular/material/select';
import { cancelReasons } from '../../core/constants/jobs';
import { Visits } from '../../core/jobs/visits';
import { startOf, Visit } from '../../core/records/job';
import { AuthService } from '../../core/session/auth.service';
import { HOUR } from '../../core/utilities/dates';
import { dialogHolder } from '../../shared/modal/hold-dialog';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';

export interface CancelJobDialogResult {
  /** The customer has confirmed, and the cancellation was sent. */
  readonly cancelSelected: boolean;
  /** The cancellation was sent, but failed. */
  readonly error: boolean;
}

const COMPONENT = 'CancelJobConfirmationModalComponent';
const OTHER = 99;
/** A customer who cancels less than this time before the start pays a fee. */
const CANCELLATION_FEE_WINDOW_MS = 20 * HOUR;

/** Asks the customer for a reason, and cancels an appointment or a request for one. */
@Component({
  selector: 'app-cancel-job-confirmation-modal',
  imports: [
    FormField,
    FormRoot,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatOption,
    MatSelect,
  ],
  templateUrl: './cancel-job-confirmation-modal.component.html',
  styleUrl: './cancel-job-confirmation-modal.component.scss',
  // The button stays disabled until the answers are valid, so errors have to show while somebody is typing.
  providers: [{ provide: ErrorStateMatcher, useClass: ShowOnDirtyErrorStateMatcher }],
})
export class CancelJobConfirmationModalComponent {
  private readonly authService = inject(AuthService);
  private readonly visits = inject(Visits);
  private readonly snackBar = inject(SnackBarService);
  private readonly holdDialog = dialogHolder();

  /** The id of the appointment, or of the request if `isJobRequest` is set. */
  readonly jobId = input.required<number>();
  readonly isJobRequest = input.required<boolean>();
  /** The start that the customer's list shows, in milliseconds. */
  readonly start = input<number>();
  readonly mayCostFee = input(true);
  readonly closed = output<CancelJobDialogResult>();

  /** The present start. Another tab may have changed it since the list was loaded. */
  private readonly currentStart = linkedSignal(() => this.start());
  protected readonly cancellationFee = computed(() => {
    const start = this.currentStart();
    return this.mayCostFee() && !!start && start - Date.now() < CANCELLATION_FEE_WINDOW_MS;
  });
  protected readonly reasons = cancelReasons;
  protected readonly cancellationForm = form(
    signal({ cancelReason: null as number | null, cancelReasonOther: '' }),
    (path) => {
      required(path.cancelReason);
      validate(path.cancelReasonOther, ({ value, valueOf }) =>
        valueOf(path.cancelReason) === OTHER && !isExplanation(value()) ? { kind: 'explanation' } : null,
      );
    },
    { submission: { action: () => this.holdDialog(() => this.cancelJob()) } },
  );
  protected readonly isOther = computed(() => this.cancellationForm.cancelReason().value() === OTHER);
  protected readonly loading = computed(() => this.cancellationForm().submitting());

  protected closeModal(): void {
    this.closed.emit({ cancelSelected: false, error: false });
  }

  private async cancelJob(): Promise<void> {
    const { cancelReason, cancelReasonOther } = this.cancellationForm().value();
    const reason = {
      reasonCode: cancelReason,
      reason: cancelReasons.find(({ value }) => value === cancelReason)?.display,
      notes: this.isOther() ? cancelReasonOther : null,
    };
    const knowsFee = (visit: Visit) => this.knowsFee(visit);
    const stillOpen = this.authService.watchSession();
    const outcome = await (this.isJobRequest()
      ? this.visits.cancelRequest({ jobRequestId: this.jobId(), ...reason }, COMPONENT, knowsFee)
      : this.visits.cancelJob({ jobId: this.jobId(), ...reason }, COMPONENT, knowsFee));
    // A customer who has signed out has already read the result.
    if (!stillOpen()) return this.closeModal();
    switch (outcome.is) {
      case 'done': {
        this.closed.emit({ cancelSelected: true, error: false });
        const fee = this.cancellationFee() ? ' You have been charged a $50 cancellation fee.' : '';
        return this.snackBar.show(`Appointment cancelled.${fee}`, 3);
      }
      case 'outdated':
        // The dialog stays open, and shows the fee that the cancellation costs now.
        if (outcome.now !== 'deleted') return;
        this.closed.emit({ cancelSelected: true, error: false });
        return this.snackBar.show('This appointment was already cancelled.', 3);
      case 'unknown':
        // It is not known yet whether the appointment is cancelled. Until then it stays in its list.
        this.closeModal();
        return this.snackBar.show(outcome.message, 15);
      case 'failed':
        return this.closed.emit({ cancelSelected: true, error: true });
    }
  }

  /**
   * Answers false if the cancellation costs a fee that the dialog has not shown so far: the customer has to decide
   * again.
   */
  private knowsFee(visit: Visit): boolean {
    const wasAnnounced = this.cancellationFee();
    this.currentStart.set(startOf(visit));
    return wasAnnounced || !this.cancellationFee();
  }
}

/** A text that is not blank and does not begin with an empty line. */
function isExplanation(text: string): boolean {
  return text.trim() !== '' && !/^[\n\r\u2028\u2029]/.test(text);
}
