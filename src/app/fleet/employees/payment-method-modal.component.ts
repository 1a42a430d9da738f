/*
 * Lists an employee's payment methods in a dialog, where they can be removed or made the default
 * one. Loading and changing both run through `whileLoading`, which keeps them from overlapping and
 * turns their result into the error to show. A change goes out through `AskOnce`, and
 * `getPaymentMethods` then reads the list again, so what is shown comes from the backend and not
 * from a local edit. The signals `paymentMethods`, `isLoading` and `failure` are the whole state
 * that these steps share.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { ApiResponse } from '../../core/requests/api-response';
import { AskOnce } from '../../core/requests/ask-once';
import type { Call } from '../../core/requests/call';
import { done, failed, reasonFor } from '../../core/requests/outcome';
import { answerOf, countedAsDone } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { AddPaymentMethodComponent } from '../../shared/payment/add-payment-method.component';
import { PaymentAliasPipe } from '../../shared/pipes/payment-alias.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';

const COMPONENT = 'payment method modal';

const somethingWentWrong: ErrorRecord = {
  header: 'Oops!',
  message: 'Something went wrong. Please try again.',
};

/** Opens a dialog with the payment methods of an employee. Resolves when the dialog has closed. */
export async function openPaymentMethodModal(modal: VidadiModalService, minionId: number): Promise<void> {
  // The component's `closed` output is handed over as the event that closes the dialog, which in
  // turn lets this promise resolve.
  await openComponentDialog(modal, PaymentMethodModalComponent, {
    title: 'Manage Payment Methods',
    inputs: { minionId },
    closeOn: ({ closed }) => [closed],
  });
}

@Component({
  selector: 'app-payment-method-modal',
  imports: [
    AddPaymentMethodComponent,
    ErrorComponent,
    IconComponent,
    MatButton,
    MatIconButton,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './payment-method-modal.component.html',
  styleUrl: './payment-method-modal.component.scss',
})
export class PaymentMethodModalComponent {
  private readonly userService = inject(UserService);
  private readonly askOnce = inject(AskOnce);
  private readonly paymentAlias = inject(PaymentAliasPipe);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  readonly minionId = input.required<number>();
  readonly closed = output();

  /** Null until the methods have been loaded. */
  protected readonly paymentMethods = signal<readonly PaymentMethod[] | null>(null);
  /**
   * Doubles as a lock: while it is true, `whileLoading` turns further work away.
   */
  protected readonly isLoading = signal(false);
  protected readonly failure = signal<ErrorRecord | null>(null);
  protected readonly isAdding = signal(false);

  /**
   * The only method can't be removed. If the employee has none, it is the default method of the account that pays for
   * them.
   */
  protected readonly mayRemove = computed(() => (this.paymentMethods()?.length ?? 0) > 1);

  protected readonly icons = { add: faPlus, preferred: faCircleCheck, remove: faTrashCan };

  constructor() {
    // A required input can't be read in the constructor, because it is not bound yet. By the first
    // render `minionId` has its value.
    afterNextRender(() => void this.load());
  }

  protected load(): Promise<void> {
    // Translates the boolean answer into what `whileLoading` expects: null for success, or else
    // the error to show.
    return this.whileLoading(async () => ((await this.getPaymentMethods()) ? null : somethingWentWrong));
  }

  protected removePaymentMethod({ id }: PaymentMethod): Promise<void> {
    // The removal counts as seen once no method in the fresh list has this id.
    return this.change(
      () => this.userService.removePaymentMethod(id, COMPONENT),
      (methods) => !methods.some((method) => method.id === id),
      'Payment method removed successfully.',
    );
  }

  protected defaultPaymentMethod(method: PaymentMethod): Promise<void> {
    const preferred = { ...method, preferred: true };
    // It is not enough that the method is in the list, it must be the preferred one too. For
    // method 9, a list with 4 preferred and 9 not preferred means that the change did not arrive.
    return this.change(
      () => this.userService.updatePaymentMethod(preferred, COMPONENT),
      (methods) => methods.some(({ id, preferred }) => id === method.id && preferred),
      'Payment updated successfully.',
    );
  }

  /** Sends a change. If the reply gets lost, the list shows what became of it. */
  private change(
    send: () => Call<ApiResponse>,
    isSeen: (methods: readonly PaymentMethod[]) => boolean,
    success: string,
  ): Promise<void> {
    // The order is send, report, reload. All of it happens under one loading state, so no second
    // change can start between the reply and the fresh list.
    return this.whileLoading(async () => {
      const outcome = await this.askOnce.ask<object>({
        what: 'your change',
        place: "the employee's payment methods",
        send: () => send().map(countedAsDone),
        // Answers null if the list can't be loaded, because then nothing is known about the
        // change. Otherwise the fresh list decides between done and failed.
        look: async () => {
          if (!(await this.getPaymentMethods())) return null;
          return isSeen(this.paymentMethods() ?? []) ? done({}) : failed();
        },
      });
      // Any outcome but done ends here, without a success message, and its reason becomes the
      // failure on show.
      if (outcome.is !== 'done') return reasonFor(outcome, somethingWentWrong);
      // Shown before the reload, since the change itself has succeeded by now. If the reload
      // fails, the user sees this message and the error as well.
      this.snackBar.show(success);
      return (await this.getPaymentMethods()) ? null : somethingWentWrong;
    });
  }

  /**
   * On a failed request it returns false and leaves the former methods in place. The list is
   * therefore null only until the first success.
   */
  private async getPaymentMethods(): Promise<boolean> {
    const id = this.minionId();
    const reply = await answerOf(this.userService.getPaymentMethodsForUser(id, COMPONENT));
    if (!reply) return false;
    // The aliases are added first, and the filter then works on the named methods.
    const named = this.paymentAlias.transform(reply.paymentMethods);
    const { selectedRoleOrgContext } = this.userService;
    this.paymentMethods.set(this.paymentAlias.filter(named, id, false, selectedRoleOrgContext));
    return true;
  }

  /** Shows the error that `work` answers, if there is one. */
  private async whileLoading(work: () => Promise<ErrorRecord | null>): Promise<void> {
    // A second click during a request returns at once and its work is dropped, not queued, so a
    // double click on remove sends one request.
    if (this.isLoading()) return;
    this.isLoading.set(true);
    this.failure.set(null);
    const failure = await work();
    // The dialog may have been closed while `work` was waiting. Its result then has nowhere to be
    // shown, so the signals are left alone.
    if (this.destroyRef.destroyed) return;
    this.failure.set(failure);
    this.isLoading.set(false);
  }
}
