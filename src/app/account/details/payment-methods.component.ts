/*
 * Keeps the list of payment methods in step with the user and the selected role, and carries out
 * two changes to it: choosing a default and removing a card. Both changes follow the same path:
 * begin() clears old messages and marks the row, the request runs, the list is loaded again if the
 * backend answered, and the outcome is shown last. The changing signal lets one request run at a
 * time. Loads may overlap, so an outdated reply is dropped.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { combineLatest, distinctUntilChanged, map } from 'rxjs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { PAYMENT_TYPE } from '../../core/constants/users';
import type { PaymentMethod } from '../../core/records/payment-method';
import { AskOnce } from '../../core/requests/ask-once';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { SavedCards } from '../../core/user/saved-cards';
import { UserService } from '../../core/user/user.service';
import { LatestQuestion } from '../../core/utilities/latest-question';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { PaymentAliasPipe } from '../../shared/pipes/payment-alias.pipe';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { SuccessMatCardComponent } from '../frame/success-mat-card.component';
import { mayBecomeDefault } from './payment-rules';

const notLoaded: ErrorRecord = { message: 'Error fetching payment method, please try again.' };
const NOT_CHANGED: ErrorRecord = { message: 'Error adding payment information. Please try again.' };

/** Lists the payment methods of the user, or of the selected role, and lets the user change them. */
@Component({
  selector: 'app-payment-methods',
  imports: [
    ErrorComponent,
    IconComponent,
    MatButton,
    RouterLink,
    SuccessMatCardComponent,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  templateUrl: './payment-methods.component.html',
  host: { class: 'card' },
})
export class PaymentMethodsComponent {
  private readonly userService = inject(UserService);
  private readonly savedCards = inject(SavedCards);
  private readonly authService = inject(AuthService);
  private readonly paymentAlias = inject(PaymentAliasPipe);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Numbers the loads, in effect: each call of ask() returns a check that tells whether a later
   * load has begun since.
   */
  private readonly question = new LatestQuestion();

  private readonly role = inject(RoleService).role;
  /**
   * Null until the first list arrives, which differs from an empty list: load() clears an old
   * error only while this is null.
   */
  protected readonly methods = signal<readonly PaymentMethod[] | null>(null);
  /** The id of the payment method that is being changed or removed. */
  protected readonly changing = signal<number | null>(null);
  /**
   * The id of the method that has just become the default. The next change resets it through
   * begin().
   */
  protected readonly newDefault = signal<number | null>(null);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly icons = { add: faPlus, card: faCreditCard };
  /** The heading takes the focus after each removal, unless the user has gone on to something else. */
  protected readonly removed = signal(0);

  constructor() {
    const userId = this.userService.getUserData().pipe(map(({ id }) => id));
    // Loads the list once both the user and the role are known, and again when either changes.
    // Comparing ids keeps other edits to the user's data, such as a new name, from causing another
    // request.
    combineLatest([userId.pipe(distinctUntilChanged()), inject(RoleService).getUserRole()])
      .pipe(takeUntilDestroyed())
      // Without a user the request would be refused, and the next sign-in would lead back here.
      .subscribe(() => this.authService.loggedIn() && void this.load());
    // If a new card was still being saved when the user came back to this page, the list is loaded again afterwards.
    void inject(AskOnce)
      .settled()
      .then((isAny) => isAny && !this.destroyRef.destroyed && void this.load());
  }

  /**
   * All three conditions must hold: a credit card that is in use, by either flag, can't be
   * removed, and neither can an unused method of another type.
   */
  protected isRemovable({ inUse, inUseMember, paymentType }: PaymentMethod): boolean {
    return !inUse && !inUseMember && paymentType === PAYMENT_TYPE.CREDITCARD;
  }

  protected mayBecomeDefault(method: PaymentMethod): boolean {
    return mayBecomeDefault(method, this.role());
  }

  /**
   * Makes a method the default. The result is set after the list has been loaded again, because
   * load() may set or clear the error itself, and a refusal has to have the last word.
   */
  protected async setAsDefault(method: PaymentMethod): Promise<void> {
    if (this.changing()) return;
    this.begin(method.id);
    const outcome = await this.savedCards.prefer(method);
    // A refusal also leads to a new load, so the list shows what the backend holds now rather than
    // what the user acted on.
    if (outcome.is !== 'unknown') await this.load();
    if (outcome.is === 'done') this.newDefault.set(method.id);
    else this.error.set(reasonFor(outcome, NOT_CHANGED));
    this.changing.set(null);
  }

  protected async remove({ id, paymentAlias }: PaymentMethod): Promise<void> {
    // An id of 0 couldn't mark a change as running, because the guards test changing for
    // truthiness.
    if (!id || this.changing()) return;
    const isConfirmed = await openWarningModal(this.modal, {
      warningMessage: 'Are you sure you want to remove this payment method?',
      warningContent: paymentAlias,
    });
    if (!isConfirmed) return;
    // The row is marked after the confirmation, so cancelling the dialog leaves earlier messages
    // as they were.
    this.begin(id);
    const outcome = await this.savedCards.remove(id, '');
    // Takes the row out at once, so it is gone even if the following load fails. A list that is
    // still null stays null.
    if (outcome.is === 'done')
      this.methods.update((all) => all?.filter((method) => method.id !== id) ?? null);
    // If the backend doesn't answer, it won't send the list, either.
    if (outcome.is !== 'unknown') await this.load();
    // Counting up gives the signal a new value for each removal. A flag set to true twice would
    // not notify anyone the second time.
    if (outcome.is === 'done') this.removed.update((count) => count + 1);
    else this.error.set(reasonFor(outcome, refusalOf(codeOf(outcome))));
    // Released last, so the row counts as changing until the new list is in place.
    this.changing.set(null);
  }

  private begin(id: number): void {
    this.error.set(null);
    this.newDefault.set(null);
    this.changing.set(id);
  }

  protected async load(): Promise<void> {
    // If the role changes while a request is running, two loads overlap. The reply to the first
    // one must not replace the list for the new role, even if it arrives later.
    const isLatest = this.question.ask();
    // With a list on the page, the error may concern a refused change, so a reload in the
    // background leaves it alone.
    if (!this.methods()) this.error.set(null);
    const reply = await answerOf(this.userService.getPaymentMethods(''));
    if (!isLatest() || this.destroyRef.destroyed) return;
    // A list that is already known stays on the page beside this error.
    if (!reply) this.error.set(notLoaded);
    // A reply without a list changes nothing.
    if (reply) this.methods.update((known) => this.usable(reply.paymentMethods ?? known ?? []));
  }

  /**
   * Prepares the methods for display, then filters them by the user id and the role's scope as
   * they are when the reply arrives. If a reply has no list, the known one passes through here
   * again, so both steps must accept their own output.
   */
  private usable(methods: readonly PaymentMethod[]): readonly PaymentMethod[] {
    const userId = this.authService.getUserIdFromToken();
    const { selectedRoleOrgContext } = this.userService;
    return this.paymentAlias.filter(
      this.paymentAlias.transform(methods),
      userId,
      true,
      selectedRoleOrgContext,
    );
  }
}

/**
 * Chooses the message for a failed removal. Only the code for a card tied to a job gets its own
 * text and is kept in the record; any other code, or none, gets the general one.
 */
function refusalOf(responseCode: number | undefined): ErrorRecord {
  return responseCode === RESPONSE_CODE.PAYMENTERROR_INUSE_JOB
    ? {
        responseCode,
        message:
          'Unable to remove payment method! Payment method is referenced from an active job or active job request.',
      }
    : { message: 'Error removing payment method. Please try again.' };
}
