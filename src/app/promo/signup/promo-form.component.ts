/*
 * Renders the fields of a form that its parent owns, and keeps no values or rules itself. The
 * parent passes the field tree, so two instances given the same tree edit the same values, and
 * both disable their button while a submission runs. Submitting goes through formRoot to the
 * action the parent configured. The two instances need different element ids, since an id must be
 * unique in a document, and these follow from the lower input.
 */
import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { FieldTree, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { DigitsOnlyDirective } from '../../shared/forms/digits-only.directive';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import type { PromoContact } from './promo-signup.service';

/** A sign-up form in one row. A page may show it twice, with the same values. */
@Component({
  selector: 'app-promo-form',
  imports: [
    DigitsOnlyDirective,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
    VidadiSpinnerComponent,
  ],
  template: `
    <form [formRoot]="contact()">
      <mat-form-field hideRequiredMarker>
        <mat-label>Your Email</mat-label>
        <input matInput type="email" autocomplete="email" [id]="ids().email" [formField]="contact().email" />
        <mat-error>Please enter a valid email</mat-error>
      </mat-form-field>
      @if (asksForZip()) {
        <mat-form-field hideRequiredMarker>
          <mat-label>Your Zip</mat-label>
          <input
            matInput
            appDigitsOnly
            inputmode="numeric"
            autocomplete="postal-code"
            [id]="ids().zip"
            [formField]="contact().zip"
          />
          <mat-error>Please enter a valid zip</mat-error>
        </mat-form-field>
      }
      @if (asksForCode()) {
        <mat-form-field hideRequiredMarker>
          <mat-label>Your Promo Code</mat-label>
          <input matInput autocomplete="off" [id]="ids().promoCode" [formField]="contact().promo" />
          <mat-error>Please enter your promo code</mat-error>
        </mat-form-field>
      }
      <button matButton="filled" class="accent" [id]="ids().button" [disabled]="contact()().submitting()">
        {{ action() }}
      </button>
    </form>
    <div role="status">
      @if (contact()().submitting()) {
        <app-vidadi-spinner />
      }
    </div>
    @if (offersCode() && !asksForCode()) {
      <button type="button" class="link" (click)="showPromo.emit()">Have a promo code?</button>
    }
  `,
  styleUrl: './promo-form.component.scss',
  host: { class: 'stack' },
})
export class PromoFormComponent {
  /**
   * A tree of fields, not a value: contact().email is a field to bind, while contact()() is the
   * state of the whole form, from which submitting() is read.
   */
  readonly contact = input.required<FieldTree<PromoContact>>();
  readonly action = input.required<string>();
  /**
   * Thanks to booleanAttribute, the bare attribute in a template counts as true. This only shows
   * or hides the field; whether a zip is required is decided by the rules of the parent's form.
   */
  readonly asksForZip = input(false, { transform: booleanAttribute });
  /**
   * Takes a real boolean, without a transform, so it has to be bound in brackets. While it is true
   * the code field is shown and the button from offersCode is hidden.
   */
  readonly asksForCode = input(false);
  /** Offers a button for people who have a code. */
  readonly offersCode = input(false, { transform: booleanAttribute });
  /** Marks the second form of a page. */
  readonly lower = input(false, { transform: booleanAttribute });

  /**
   * Only reports the click. The code field appears once the parent answers by setting asksForCode
   * to true; until then the button stays.
   */
  readonly showPromo = output();

  /** Campaigns refer to these ids. */
  protected readonly ids = computed(() =>
    this.lower()
      ? { email: 'lowerEmail', zip: 'lowerZip', promoCode: 'lowerPromoCode', button: 'lowerPromoButton' }
      : { email: 'email', zip: 'zip', promoCode: 'promoCode', button: 'upperPromoButton' },
  );
}
