/*
 * Sends a typed promo code and shows either a success card or a refusal. Submitting the form runs
 * add(), which clears the former result, asks the server through AskOnce, has the host reload its
 * discounts, records a tracking event and only then updates the page. The host supplies the reload
 * as the refresh input, and its codes also serve to find out whether a code is on the account
 * already. The refusal and success signals are both cleared at the start of an attempt, and at
 * most one of them is set at its end.
 */
import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons/faTriangleExclamation';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { AskOnce } from '../../core/requests/ask-once';
import { codeOf, done, failed, reasonFor } from '../../core/requests/outcome';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { pageEvent } from '../../core/tracking/page-event';
import { promoCodeOutcome } from '../../core/tracking/promo-code-outcome';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { SuccessMatCardComponent } from '../frame/success-mat-card.component';

/**
 * The message goes into the error box above the form, and the note becomes a hint with a warning
 * icon below the field.
 */
interface Refusal {
  readonly message: string;
  /** A text below the field. It is missing if the message says enough. */
  readonly note?: string;
}

/** Adds a promo code to the account. */
@Component({
  selector: 'app-discount-code',
  imports: [
    ErrorComponent,
    IconComponent,
    FormField,
    FormRoot,
    MatButton,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    SuccessMatCardComponent,
  ],
  template: `
    <p>Add any discount codes you have and we will add it to your credits</p>
    @if (refusal(); as refusal) {
      <app-error [errorMessage]="refusal.message" />
    }
    <form [formRoot]="codeForm">
      <mat-form-field>
        <mat-label>Discount Code</mat-label>
        <input matInput autocomplete="off" [formField]="codeForm.code" />
        @if (refusal()?.note; as note) {
          <!-- The message above is announced already. -->
          <mat-hint aria-live="off">
            <app-icon [icon]="icons.warning" />
            {{ note }}
          </mat-hint>
        }
      </mat-form-field>
      <button matButton="filled" [disabled]="!codeForm.code().value() || codeForm().submitting()">
        Add discount code
      </button>
    </form>
    <div role="status">
      @if (success()) {
        <app-success-mat-card>Added Discount!</app-success-mat-card>
      }
    </div>
  `,
  styles: `
    form {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      gap: var(--vidadi-space);
    }

    mat-form-field {
      flex: 1 1 220px;
      margin: 0;
    }

    mat-hint {
      color: var(--mat-sys-error);
    }

    button {
      --mat-button-filled-container-height: 56px;
      flex: none;
      max-width: 100%;

      @media (width < 768px) {
        flex-grow: 1;
      }
    }
  `,
  host: { class: 'stack' },
})
export class DiscountCodeComponent {
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly askOnce = inject(AskOnce);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly destroyRef = inject(DestroyRef);

  /** Loads the discounts again. Returns their codes, or null if they could not be loaded. */
  readonly refresh = input.required<() => Promise<readonly string[] | null>>();

  /**
   * The form counts as submitting until the promise of add() settles, which keeps the button
   * disabled and prevents a second press.
   */
  protected readonly codeForm = form(
    signal({ code: '' }),
    (path) => {
      // An empty code makes the form invalid, so the action does not run for it.
      required(path.code);
    },
    { submission: { action: () => this.add() } },
  );
  protected readonly refusal = signal<Refusal | null>(null);
  protected readonly success = signal(false);
  protected readonly icons = { warning: faTriangleExclamation };

  private async add(): Promise<void> {
    // The code is read once, before any waiting. The field stays editable during the request, so
    // reading it later could give a different code.
    const { code: promoCode } = this.codeForm().value();
    this.refusal.set(null);
    this.success.set(false);
    // The same body is sent and later tracked, so both describe the same attempt.
    const body = { userId: String(this.authService.getUserIdFromToken()), promoCode };
    const outcome = await this.askOnce.ask({
      what: 'your discount code',
      place: 'your discounts',
      send: () => this.userService.applyPromoCode(body),
      // Answers from the account itself whether the code has arrived: done if it is listed, failed
      // if it is not, and null if the list could not be loaded and nothing can be said.
      look: async () => {
        // The first pair of parentheses reads the input signal, and the second calls the function
        // it holds.
        const codes = await this.refresh()();
        // An empty list is not null, so an account without discounts goes on to the comparison and
        // ends as failed.
        if (!codes) return null;
        // Case is ignored, so a typed "save10" matches a listed "SAVE10".
        const isListed = codes.some((code) => code.toLowerCase() === promoCode.toLowerCase());
        return isListed ? done({}) : failed();
      },
    });
    const isAdded = outcome.is === 'done';
    // The host's list gets the new code before the success card appears. The result is ignored:
    // the code counts as added even if this reload fails.
    if (isAdded) await this.refresh()();
    const label = promoCodeOutcome(codeOf(outcome));
    // Tracking comes before the check for a destroyed component, so the attempt is recorded even
    // if the user has left the page. applyPromoCode is passed here, not called.
    this.eventTrackingService.trackEvent(
      pageEvent(USER_EVENT_TYPE.ADD_DISCOUNT, 'discounts', label, this.userService.applyPromoCode, body),
    );
    if (this.destroyRef.destroyed) return;
    this.success.set(isAdded);
    if (!isAdded) this.refusal.set(reasonFor(outcome, refusalOf(codeOf(outcome))));
    // The customer may have typed the next code in the meantime.
    else if (this.codeForm.code().value() === promoCode) this.codeForm().reset({ code: '' });
  }
}

/**
 * Chooses the text by response code. A missing code, as well as one without its own text, gets the
 * general message that asks the user to try again.
 */
function refusalOf(responseCode: number | undefined): Refusal {
  if (responseCode === RESPONSE_CODE.INVALID_VALUE)
    return { message: 'Invalid promo code', note: 'Invalid Code' };
  const message =
    responseCode === RESPONSE_CODE.INELIGIBLE_DISCOUNT
      ? 'Looks like you are not eligible for this discount. Sorry!'
      : 'Uh oh! We had a problem while applying your discount code. Please try again.';
  return { message };
}
