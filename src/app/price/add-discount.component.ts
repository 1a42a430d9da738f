/*
 * Shows a form with a single field, sends the code and reports the outcome. A submit runs
 * `savePromoCode`, which leaves the choice of request to `send` and reads the response code from
 * the reply. Success emits the code, and anything else opens an error dialog. `toggleForm` follows
 * in both cases, unless the component was destroyed in the meantime.
 */
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { RESPONSE_CODE } from '../core/constants/response-code';
import { replyOf } from '../core/requests/reply-of';
import { EventTrackingService } from '../core/tracking/event-tracking.service';
import { UserService } from '../core/user/user.service';
import { openErrorDialog } from '../shared/dialogs/error-dialog';
import { VidadiModalService } from '../shared/modal/vidadi-modal.service';

const COMPONENT = 'AddDiscountComponent';

/** Takes a promo code: for the account of the signed-in user, or for the key of a visitor's device. */
@Component({
  selector: 'app-add-discount',
  imports: [FormField, FormRoot, MatButton, MatFormField, MatInput],
  template: `
    <form [formRoot]="promoForm">
      <mat-form-field subscriptSizing="dynamic">
        <input
          matInput
          autocomplete="off"
          aria-label="Promo Code"
          placeholder="Promo Code"
          [formField]="promoForm.promoCode"
          (click)="trackClick()"
        />
      </mat-form-field>
      <button
        matButton="filled"
        class="accent"
        type="submit"
        [disabled]="!promoForm.promoCode().value() || promoForm().submitting()"
      >
        Apply
      </button>
    </form>
  `,
  styles: `
    form {
      display: flex;
      align-items: center;
      gap: var(--vidadi-space-s);
    }

    mat-form-field {
      flex: 1;
      min-width: 0;
      margin: 0;
    }
  `,
})
export class AddDiscountComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly destroyRef = inject(DestroyRef);

  /** The code that was accepted: prices have changed. */
  readonly promoCodeAdded = output<string>();
  /** Every attempt ends the form. */
  readonly toggleForm = output();

  /**
   * `submitting()` stays true until the promise of this action settles, which keeps the button
   * disabled while a request is under way.
   */
  protected readonly promoForm = form(signal({ promoCode: '' }), {
    submission: { action: () => this.savePromoCode() },
  });

  protected trackClick(): void {
    this.eventTrackingService.clickForm('promo code', COMPONENT);
  }

  private async savePromoCode(): Promise<void> {
    // Read once before the request, so that the emitted code is the one that was sent, even if the
    // field is edited meanwhile.
    const { promoCode } = this.promoForm().value();
    const { responseCode } = await replyOf(this.send(promoCode));
    // A late reply would otherwise open a dialog over another page, or emit from an output whose
    // component is gone.
    if (this.destroyRef.destroyed) return;

    if (responseCode === RESPONSE_CODE.SUCCESS) this.promoCodeAdded.emit(promoCode);
    else void openErrorDialog(this.modal, { header: 'Promo code invalid', message: 'Please try again' });
    // Comes last, because a parent may remove the form on this event, and an accepted code has to
    // be out before. The error dialog is not awaited, so the form ends while the dialog is still
    // open.
    this.toggleForm.emit();
  }

  private send(promoCode: string) {
    const user = this.userService.getCurrentUserData();
    // The user's fields are spread first, so that `userId` and `promoCode` win over fields of the
    // same name. Without an id, the request below is identified by `token` instead.
    if (user.id) return this.userService.applyPromoCode({ ...user, userId: user.id, promoCode }, COMPONENT);
    const visitor = { ...user, userId: null, promoCode, token: this.eventTrackingService.persistentKey };
    return this.userService.savePromoCode(visitor, COMPONENT);
  }
}
