import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  viewChild,
} from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import type { ErrorRecord } from '../errors/error-record';
import { ErrorComponent } from '../errors/error.component';
import { TryAgainComponent } from '../errors/try-again.component';
import { ErrorsAfterSubmitDirective } from '../forms/errors-after-submit.directive';
import { VidadiMessageComponent } from '../messages/vidadi-message.component';
import { VidadiSpinnerComponent } from '../spinners/vidadi-spinner.component';
import { WaitingTextComponent } from '../waiting-text/waiting-text.component';
import { CardFieldsComponent } from './card-fields.component';
import { CardForm } from './card-form';
import { MerchantBadgeComponent } from './merchant-badge.component';
import { cardRefused, NewCard } from './new-card';
import { PreauthNoteComponent } from './preauth-note.component';

const COMPONENT = 'NewPaymentComponent';

const NO_FIELDS: ErrorRecord = {
  header: 'Uh oh!',
  message: 'Error setting up payment form. Please try again.',
};

/** Asks for a new card during a booking. The host decides where the card is stored. */
@Component({
  selector: 'app-new-payment',
  imports: [
    CardFieldsComponent,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    MerchantBadgeComponent,
    PreauthNoteComponent,
    TryAgainComponent,
    VidadiMessageComponent,
    VidadiSpinnerComponent,
    WaitingTextComponent,
  ],
  templateUrl: './new-payment.component.html',
  styleUrl: './card-entry.scss',
  host: { class: 'stack' },
})
export class NewPaymentComponent {
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly userAtStart = inject(UserService).getCurrentUserData();
  private readonly injector = inject(Injector);
  private readonly errors = viewChild.required(ErrorsAfterSubmitDirective);

  /** The name to begin with. Without one, the form begins with the user's name. */
  readonly cardholderName = input('');
  readonly busy = model(false);
  readonly error = model<ErrorRecord | null>(null);

  protected readonly cardForm = new CardForm();
  private readonly payment = linkedSignal(() => {
    const { firstName, lastName } = this.userAtStart;
    const known = firstName && lastName ? `${firstName.trim()} ${lastName.trim()}` : '';
    return { cardholderName: this.cardholderName() || known };
  });
  protected readonly paymentForm = form(
    this.payment,
    ({ cardholderName }) => {
      required(cardholderName);
    },
    // Enter does nothing, since the button belongs to the host.
    { submission: { action: () => Promise.resolve() } },
  );
  protected readonly shownError = computed(
    () => this.error() ?? (this.cardForm.browserTooOld ? this.cardForm.unsupportedBrowser : null),
  );

  /** The cardholder's name in the form. */
  readonly enteredName = computed(() => this.payment().cardholderName);
  /** Whether the fields for the card have loaded. */
  readonly isReady = this.cardForm.isReady;
  /** Whether everything is filled in. A button can wait for it. */
  readonly isValid = computed(() => this.paymentForm().valid() && this.cardForm.isFilled());

  constructor() {
    // The gateway looks for its containers on the page.
    afterNextRender(() => void this.prepare());
  }

  /** Returns the card. If something is missing or wrong, the form shows it, and this returns null. */
  async complete(): Promise<NewCard | null> {
    if (this.busy() || !this.cardForm.isReady()) return null;
    this.error.set(null);
    this.busy.set(true);
    const isNamed = this.paymentForm().valid();
    // The gateway checks the card even if the name is missing, since only the gateway knows which of its fields are
    // wrong.
    const card = await this.cardForm.tokenize(isNamed);
    if (this.destroyRef.destroyed) return null;
    this.busy.set(false);
    if (!isNamed) afterNextRender(() => this.errors().showErrors(), { injector: this.injector });
    if (this.cardForm.isRefused()) this.error.set(cardRefused);
    return card && isNamed ? { ...card, ...this.payment() } : null;
  }

  protected async prepare(): Promise<void> {
    this.busy.set(true);
    this.error.set(null);
    const failure = await this.cardForm.prepare(this.userAtStart.id, COMPONENT);
    if (this.destroyRef.destroyed) return;
    if (failure) this.error.set(failure === 'client' ? this.cardForm.unsupportedBrowser : NO_FIELDS);
    this.busy.set(false);
  }

  protected trackClick(): void {
    this.eventTrackingService.clickForm('name', COMPONENT);
  }
}
