import { DatePipe } from '@angular/common';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, FormRoot, required, validate } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { ErrorStateMatcher, MatOption, ShowOnDirtyErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { MatSelect } from '@angular/material/select';
import { cancelReasons } from '../../core/constants/jobs';
import { bookedChangeSince, isOver } from '../../core/jobs/job-request-state';
import { Visits } from '../../core/jobs/visits';
import { isActive, isJob, startOf, Visit } from '../../core/records/job';
import { AuthService } from '../../core/session/auth.service';
import { HOUR } from '../../core/utilities/dates';
import { changedAppointment } from '../../shared/errors/changed-appointment';
import { dialogHolder } from '../../shared/modal/hold-dialog';
import { FullAddressPipe } from '../../shared/pipes/full-address.pipe';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { SchedulingWindowPipe } from '../../shared/pipes/scheduling-window.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { placeOfVisit } from '../visit/location-card.component';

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
    DatePipe,
    FormField,
    FormRoot,
    FullAddressPipe,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatOption,
    MatSelect,
    MoneyPipe,
    SchedulingWindowPipe,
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

  /** The appointment, or the request for one, as the customer's list shows it. */
  readonly visit = input.required<Visit>();
  /** Whether the customer may have to pay a fee as long as no technician has taken the request. */
  readonly requestsCostFee = input(true);
  /** The visit is not as the list shows it. Emits the present record. */
  readonly changed = output<Visit>();
  readonly closed = output<CancelJobDialogResult>();

  /** The visit as the customer has seen it last, here or in the list. */
  protected readonly shown = linkedSignal(() => this.visit());
  protected readonly isChanged = computed(() => this.shown() !== this.visit());
  protected readonly start = computed(() => startOf(this.shown()));
  protected readonly place = computed(() => placeOfVisit(this.shown()));
  protected readonly changedMessage = changedAppointment.changed.message;
  /** Whether the dialog says that there is a fee. */
  protected readonly cancellationFee = linkedSignal(() => this.costsFee(this.shown()));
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
    const knowsFee = (now: Visit) => this.cancellationFee() || !this.costsFee(now);
    const stillOpen = this.authService.watchSession();
    const outcome = await this.visits.cancel(this.shown(), reason, COMPONENT, knowsFee);
    // A customer who has signed out has already read the result.
    if (!stillOpen()) return this.closeModal();
    switch (outcome.is) {
      case 'done': {
        this.closed.emit({ cancelSelected: true, error: false });
        const fee = this.cancellationFee() ? ' You have been charged a $50 cancellation fee.' : '';
        return this.snackBar.show(`Appointment cancelled.${fee}`, 3);
      }
      case 'outdated':
        if (outcome.now === 'changed') return this.catchUp(outcome.visit);
        this.closed.emit({ cancelSelected: true, error: false });
        return this.snackBar.show(changedAppointment.deleted.message, 3);
      case 'unknown':
        // It is not known yet whether the appointment is cancelled. Until then it stays in its list.
        this.closeModal();
        return this.snackBar.show(outcome.message, 15);
      case 'failed':
        return this.closed.emit({ cancelSelected: true, error: true });
    }
  }

  /** Shows the present record, or the fee that is due by now. The customer has to decide again. */
  private catchUp(now: Visit): void {
    if (!bookedChangeSince(this.shown(), now)) return this.cancellationFee.set(true);
    this.shown.set(now);
    this.changed.emit(now);
    // No list offers to cancel an appointment from the time when its technician drives off.
    if (!isJob(now) || !(isActive(now) || isOver(now))) return;
    this.closeModal();
    this.snackBar.show(changedAppointment.begun.message, 10);
  }

  private costsFee(visit: Visit): boolean {
    const start = startOf(visit);
    const mayCostFee = this.requestsCostFee() || isJob(visit);
    return mayCostFee && !!start && start - Date.now() < CANCELLATION_FEE_WINDOW_MS;
  }
}

/** A text that is not blank and does not begin with an empty line. */
function isExplanation(text: string): boolean {
  return text.trim() !== '' && !/^[\n\r\u2028\u2029]/.test(text);
}
