/*
 * Takes a cardholder's name and a card, and saves the card for one user. After the first render,
 * `CardForm` loads the gateway's fields; on submission it turns the card into a token, which
 * `SavedCards` stores, and the parent then receives the card and a success event. `busy` and
 * `failure` are shared by loading and submitting: both clear the old error and set `busy` before
 * they wait. Since the user may leave or the session may change in the meantime, the code checks
 * for this after waiting.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { PaymentMethod } from '../../core/records/payment-method';
import { codeOf, reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { SavedCards } from '../../core/user/saved-cards';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { ErrorsAfterSubmitDirective } from '../forms/errors-after-submit.directive';
import { dialogHolder } from '../modal/hold-dialog';
import { paymentAlias } from '../pipes/payment-alias.pipe';
import { SnackBarService } from '../snack-bar/snack-bar.service';
import { FullPageSpinnerComponent } from '../spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../waiting-text/waiting-text.component';
import { SectionHeadingComponent } from '../widgets/section-heading.component';
import { CardFieldsComponent } from './card-fields.component';
import { CardForm } from './card-form';
import { MerchantBadgeComponent } from './merchant-badge.component';
import { isCardRefusal } from './new-card';

const COMPONENT = 'add-payment';
const NOT_ADDED = 'Error adding payment information. Please try again.';

/** The form that adds a card to a user's payment methods. The fields for the card belong to the payment gateway. */
@Component({
  selector: 'app-add-payment-method',
  imports: [
    CardFieldsComponent,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    FullPageSpinnerComponent,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MerchantBadgeComponent,
    SectionHeadingComponent,
    TryAgainComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  templateUrl: './add-payment-method.component.html',
  styleUrl: './card-entry.scss',
})
export class AddPaymentMethodComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly savedCards = inject(SavedCards);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly holdDialog = dialogHolder();

  /** The id of the user who gets the card; 0 for the signed-in user. */
  readonly userId = input(0);
  /**
   * Setting this also tells the parent; `openAddPaymentMethodDialog` closes its dialog on it.
   */
  readonly selectedPaymentMethod = model<PaymentMethod | null>();
  readonly busy = model(false);
  readonly handleSuccessEvent = output();
  readonly clickBackEvent = output();

  /**
   * Null means no error. An empty record is an error without a text of its own, so test for null
   * and not for a message.
   */
  private readonly failure = signal<ErrorRecord | null>(null);
  /**
   * An actual failure goes before the general notice about an old browser. `cardForm` is
   * initialized further down, which works because a computed signal runs only when it is read.
   */
  protected readonly error = computed(
    () => this.failure() ?? (this.cardForm.browserTooOld ? this.cardForm.unsupportedBrowser : null),
  );

  /**
   * `CardForm` calls `inject`, so it has to be created while the component is being constructed.
   */
  protected readonly cardForm = new CardForm({ cvv: 'This field is required' });

  /**
   * The action runs only if the form is valid, so an empty name never reaches the gateway.
   */
  protected readonly paymentForm = form(
    signal({ cardholderName: '' }),
    (path) => {
      required(path.cardholderName);
    },
    { submission: { action: () => this.holdDialog(() => this.addPaymentMethod()) } },
  );
  /**
   * `read` asks for the element, because a reference on a Material button would otherwise give the
   * component, which is not what gets the focus. Undefined while the button is not rendered.
   */
  private readonly mainButton = viewChild('mainButton', { read: ElementRef<HTMLElement> });

  constructor() {
    // The gateway looks for its containers on the page.
    afterNextRender(() => void this.prepareFields());
  }

  /**
   * Moves the focus whether or not the attempt succeeds, unlike the first load, which leaves the
   * focus where it is.
   */
  protected async tryAgain(): Promise<void> {
    await this.prepareFields();
    if (!this.destroyRef.destroyed) this.returnToForm();
  }

  protected clickName(): void {
    this.eventTrackingService.clickForm('name', COMPONENT);
  }

  private async prepareFields(): Promise<void> {
    this.busy.set(true);
    this.failure.set(null);
    const failure = await this.createFields();
    // `busy` is a model and emits when it changes, and an output of a destroyed component throws
    // when it emits.
    if (this.destroyRef.destroyed) return;
    this.failure.set(failure);
    this.busy.set(false);
  }

  /** Returns why the card fields could not be created, or null if they were created. */
  private async createFields(): Promise<ErrorRecord | null> {
    // A missing client token gives an empty record, 'client' gives the advice to upgrade the
    // browser, and any other reason, such as 'connection', gives the general message.
    const failure = await this.cardForm.prepare(this.cardOwner(), COMPONENT);
    if (!failure) return null;
    if (failure === 'token') return {};
    return failure === 'client' ? this.cardForm.unsupportedBrowser : { message: NOT_ADDED };
  }

  private async addPaymentMethod(): Promise<void> {
    if (!this.cardForm.isReady()) return;
    this.failure.set(null);
    this.busy.set(true);
    // Has to start before the first wait, or a change of user during `tokenize` would go
    // unnoticed.
    const stillOpen = this.authService.watchSession();
    const card = await this.cardForm.tokenize();
    // Here no single field is marked, so without this message the user would see no reason.
    if (this.cardForm.isRefused()) this.failure.set({ message: NOT_ADDED });
    // Another tab may have signed in somebody else, whose account must not get the card.
    const method = card && stillOpen() ? await this.save(card) : null;
    // The snack bar doesn't depend on this form, so the message also appears if the user has left,
    // but not if somebody else has signed in.
    if (method && stillOpen()) this.snackBar.show('Payment method added successfully.');
    if (this.destroyRef.destroyed) {
      // The form is gone and can't show its error, so the snack bar does, provided that there was
      // a token, saving failed and the session is the same. A failure without a message falls back
      // to the general one.
      const { message = NOT_ADDED } = this.failure() ?? {};
      return void (card && !method && stillOpen() && this.snackBar.show(message, 10));
    }

    // Sets a copy that includes the alias, for example 'Default (Visa ending in 1111)' for a
    // preferred card.
    if (method) this.selectedPaymentMethod.set({ ...method, paymentAlias: paymentAlias(method, true) });
    this.busy.set(false);
    if (!method) {
      // If the card fields contain an error, the first of these has the focus already.
      if (this.failure()) this.returnToForm();
      return;
    }
    // Comes last, when the card is set and `busy` is false again.
    this.handleSuccessEvent.emit();
  }

  /**
   * Returns the saved card, or null after setting `failure`, so a caller that gets null after a
   * save has an error to show.
   */
  private async save(card: CardToken): Promise<PaymentMethod | null> {
    const cardholder = this.paymentForm.cardholderName().value();
    const owner = { userId: this.cardOwner(), preferred: true, cardholder };
    const outcome = await this.savedCards.add(card, owner, COMPONENT);
    // False, missing or empty all mean that there is no card to hand on, even if the request
    // itself went well.
    const added = outcome.is === 'done' && outcome.answer.paymentMethod;
    if (added && isNotEmpty(added)) return added;
    const isPartial = codeOf(outcome) === RESPONSE_CODE.PARTIAL_SUCCESS;
    // A reply that is done but has no card, or is a partial success, gets its own header. For
    // other outcomes `reasonFor` gets the card message only if the code is a card refusal: 402
    // leads to it, 408 to a general text.
    if (outcome.is === 'done' || isPartial) this.failure.set({ header: 'Oops!', message: NOT_ADDED });
    else this.failure.set(reasonFor(outcome, isCardRefusal(codeOf(outcome)) ? { message: NOT_ADDED } : {}));
    return null;
  }

  private cardOwner(): number | undefined {
    // `||` and not `??`, because 0 has to fall through to the signed-in user: 12 stays 12, but 0
    // becomes 7 if that user's id is 7.
    return this.userId() || this.userService.user().id;
  }

  /** Shows the form again after a failure. The pressed button was hidden in the meantime, and has lost the focus. */
  private returnToForm(): void {
    // The button comes back only with the next render. The injector is passed because this runs
    // after an `await`, outside any injection context.
    afterNextRender(() => this.mainButton()?.nativeElement.focus(), { injector: this.injector });
  }
}
