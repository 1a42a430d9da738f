/*
 * Fetches the payment methods after the first render, unless the host has bound some, narrows them
 * to the usable ones and keeps one selected. getPaymentMethods() serves the first load, the retry
 * button and the host; it hands a successful, non-empty reply to processPaymentMethods(), which
 * writes the paymentMethods and selectedPaymentMethod models that the template and the host share.
 * Choices made by the user go through selectPaymentMethod() instead, and only these can emit
 * paymentSelected.
 */
import {
  afterNextRender,
  booleanAttribute,
  Component,
  DestroyRef,
  inject,
  input,
  model,
  output,
  signal,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { PAYMENT_TYPE } from '../../core/constants/users';
import type { PaymentMethod } from '../../core/records/payment-method';
import { replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { IconComponent } from '../widgets/icon.component';
import { defaultPaymentMethod, UsablePaymentMethodsService } from './usable-payment-methods.service';

const COMPONENT = 'payment-method-selector';

const NOT_LOADED: ErrorRecord = {
  header: 'Oops!',
  message: 'We had a problem fetching your payment methods. Please try again.',
};

/** Loads the payment methods of the signed-in user, and lets the user choose one. */
@Component({
  selector: 'app-payment-method-selector',
  imports: [
    ErrorComponent,
    IconComponent,
    MatButton,
    MatFormField,
    MatLabel,
    MatOption,
    MatSelect,
    MatSuffix,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  template: `
    @if (errorInfo(); as error) {
      <app-error [error]="error">
        <app-try-again (pressed)="getPaymentMethods()" />
      </app-error>
    }
    <div class="choice-row">
      <mat-form-field>
        <mat-label>Payment Method</mat-label>
        <mat-select
          #select
          [value]="selectedPaymentMethod()?.id"
          [disabled]="paymentMethods().length === 0"
          (selectionChange)="selectPaymentMethod($event.value, select.panelOpen)"
        >
          @for (method of paymentMethods(); track method.id) {
            <mat-option [value]="method.id">{{ method.paymentAlias }}</mat-option>
          }
        </mat-select>
        @if (busy()) {
          <app-vidadi-spinner matSuffix diameter="24" />
        }
      </mat-form-field>
      <button matButton="outlined" type="button" (click)="showNewPayment.emit()">
        <app-icon [icon]="icons.add" />
        Add payment
      </button>
    </div>
  `,
  styles: `
    .choice-row {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--vidadi-space);
    }

    mat-form-field {
      flex: 7 1 240px;
      margin: 0;
    }

    button {
      flex: 5 1 160px;
    }
  `,
  host: { class: 'stack' },
})
export class PaymentMethodSelectorComponent {
  private readonly userService = inject(UserService);
  private readonly usablePaymentMethods = inject(UsablePaymentMethodsService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Read only when a reply is processed: a later change has no effect until the next load, and
   * methods bound by the host are not filtered by it.
   */
  readonly onlyAllowCCs = input(false, { transform: booleanAttribute });
  /**
   * Undefined or null means that nothing is chosen.
   */
  readonly selectedPaymentMethod = model<PaymentMethod | null>();
  /** The methods to choose from. If the host passes some in, they are offered as they are. */
  readonly paymentMethods = model<readonly PaymentMethod[]>([]);
  /** True while the methods are being loaded. */
  readonly busy = model(false);
  /** The user has made a choice. `selectedPaymentMethod` already holds it. */
  readonly paymentSelected = output();
  readonly showNewPayment = output();
  readonly noPaymentMethodsEvent = output();

  private readonly question = new LatestQuestion();
  protected readonly errorInfo = signal<ErrorRecord | null>(null);
  protected readonly icons = { add: faPlus };

  constructor() {
    // Inputs aren't bound yet in the constructor, so whether the host passed methods in can only
    // be checked later.
    afterNextRender(() => {
      if (this.paymentMethods().length === 0) void this.getPaymentMethods();
    });
  }

  /**
   * Loads the methods. To be called again when a new one was added. The present choice stays. If there is none, the
   * default method is chosen.
   */
  async getPaymentMethods(): Promise<void> {
    const isLatest = this.question.ask();
    this.busy.set(true);
    const { responseCode, paymentMethods = [] } = await replyOf(
      this.userService.getPaymentMethods(COMPONENT),
    );
    // A reply that was overtaken by a later call is dropped. It also leaves busy alone, which now
    // belongs to the later call: otherwise the spinner could vanish while that one is still
    // waiting.
    if (!isLatest() || this.destroyRef.destroyed) return;
    const isLoaded = responseCode === RESPONSE_CODE.SUCCESS;
    this.errorInfo.set(isLoaded ? null : NOT_LOADED);
    // A failed load changes neither the list nor the choice. The event depends on the reply
    // itself: if there are methods but none is usable, it isn't emitted and the list is merely
    // empty.
    if (paymentMethods.length > 0 && isLoaded) this.processPaymentMethods(paymentMethods);
    else if (isLoaded) this.noPaymentMethodsEvent.emit();
    this.busy.set(false);
  }

  /** The arrow keys change the choice while the list is closed. Then the user may not have chosen yet. */
  protected selectPaymentMethod(chosenId: number, isListOpen: boolean): void {
    // Must come before the emit below, whose event carries no value.
    this.selectedPaymentMethod.set(this.paymentMethods().find(({ id }) => id === chosenId));
    if (isListOpen) this.paymentSelected.emit();
  }

  private processPaymentMethods(methods: readonly PaymentMethod[]): void {
    const allowed = this.onlyAllowCCs()
      ? methods.filter(({ paymentType }) => paymentType === PAYMENT_TYPE.CREDITCARD)
      : methods;
    const usable = this.usablePaymentMethods.among(allowed);
    this.paymentMethods.set(usable);
    // Compares ids, since a reload may bring new objects for the same methods; the choice is then
    // replaced by the fresh record. With 3 chosen and 1 preferred, 3 stays if it is still usable,
    // otherwise 1 is taken. An empty list leaves the choice undefined.
    const chosen = usable.find(({ id }) => id === this.selectedPaymentMethod()?.id);
    this.selectedPaymentMethod.set(chosen ?? defaultPaymentMethod(usable));
  }
}
