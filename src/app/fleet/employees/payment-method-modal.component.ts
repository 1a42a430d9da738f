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
import { faCircleCheck, faPlus, faTrashCan } from '@fortawesome/free-solid-svg-icons';
import type { PaymentMethod } from '../../core/records/payment-method';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { openComponentDialog } from '../../shared/dialogs/component-dialog';
import { ErrorComponent } from '../../shared/errors/error.component';
import type { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { AddPaymentMethodComponent } from '../../shared/payment/add-payment-method.component';
import { PaymentAliasPipe } from '../../shared/pipes/payment-alias.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';

const COMPONENT = 'payment method modal';

/** Shows what an employee pays with. Resolves when the dialog has closed. */
export async function openPaymentMethodModal(modal: VidadiModalService, minionId: number): Promise<void> {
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
    VidadiSpinnerComponent,
  ],
  templateUrl: './payment-method-modal.component.html',
  styleUrl: './payment-method-modal.component.scss',
})
export class PaymentMethodModalComponent {
  private readonly userService = inject(UserService);
  private readonly paymentAlias = inject(PaymentAliasPipe);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  readonly minionId = input.required<number>();
  readonly closed = output();

  /** Null until the methods have been loaded. */
  protected readonly paymentMethods = signal<readonly PaymentMethod[] | null>(null);
  protected readonly isLoading = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly isAdding = signal(false);

  /** The only method can't be removed. It may also be one that replaces a missing card of the employee. */
  protected readonly mayRemove = computed(() => (this.paymentMethods()?.length ?? 0) > 1);

  protected readonly failure = { header: 'Oops!', message: 'Something went wrong. Please try again.' };
  protected readonly icons = { add: faPlus, preferred: faCircleCheck, remove: faTrashCan };

  constructor() {
    afterNextRender(() => void this.whileLoading(() => this.getPaymentMethods()));
  }

  protected removePaymentMethod({ id }: PaymentMethod): Promise<void> {
    return this.change(
      () => replyOf(this.userService.removePaymentMethod(id, COMPONENT)),
      (methods) => !methods.some((method) => method.id === id),
      'Payment method removed successfully.',
    );
  }

  protected defaultPaymentMethod(method: PaymentMethod): Promise<void> {
    const preferred = { ...method, preferred: true };
    return this.change(
      () => replyOf(this.userService.updatePaymentMethod(preferred, COMPONENT)),
      (methods) => methods.some(({ id, preferred }) => id === method.id && preferred),
      'Payment updated successfully.',
    );
  }

  /** If the reply gets lost, the list shows what became of the request. */
  private change(
    send: () => Promise<Parameters<typeof isDone>[0]>,
    isSeen: (methods: readonly PaymentMethod[]) => boolean,
    success: string,
  ): Promise<void> {
    return this.whileLoading(async () => {
      const reply = await send();
      const isLoaded = await this.getPaymentMethods();
      const isChanged =
        isDone(reply) || (!reply.responseCode && isLoaded && isSeen(this.paymentMethods() ?? []));
      if (isChanged) this.snackBar.show(success);
      return isChanged && isLoaded;
    });
  }

  private async getPaymentMethods(): Promise<boolean> {
    const id = this.minionId();
    const reply = await answerOf(this.userService.getPaymentMethodsForUser(id, COMPONENT));
    if (!reply) return false;
    const named = this.paymentAlias.transform(reply.paymentMethods);
    const { selectedRoleOrgContext } = this.userService;
    this.paymentMethods.set(this.paymentAlias.filter(named, id, false, selectedRoleOrgContext));
    return true;
  }

  private async whileLoading(work: () => Promise<boolean>): Promise<void> {
    if (this.isLoading()) return;
    this.isLoading.set(true);
    this.hasFailed.set(false);
    const isDone = await work();
    if (this.destroyRef.destroyed) return;
    this.hasFailed.set(!isDone);
    this.isLoading.set(false);
  }
}
