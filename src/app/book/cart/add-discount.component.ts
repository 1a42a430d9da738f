/*
 * Lets the customer type a promo code and apply it. The text and the request belong to the
 * injected entry, which this form shares with whoever else injects it; submitting runs the entry's
 * own apply and then restores the focus.
 */
import { afterNextRender, Component, EnvironmentInjector, inject } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatFormField } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { takeLostFocus } from '../../shared/widgets/takes-focus.directive';
import { PromoCodeEntry } from './promo-code-entry';

/** The form for a promo code. */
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
          (click)="entry.trackClick()"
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
  protected readonly entry = inject(PromoCodeEntry);
  /**
   * Outlives this component, which is gone by the time the focus is moved; a callback bound to the
   * component's own injector would be dropped with it.
   */
  private readonly pageInjector = inject(EnvironmentInjector);

  protected readonly promoForm = form(this.entry.typed, {
    submission: { action: () => this.apply() },
  });

  /** The form closes with the answer. The focus goes back to the button that opened it. */
  private async apply(): Promise<void> {
    // Read before waiting, since the entry may no longer say where it was open once the answer is
    // there.
    const button = `promo-code-${this.entry.openIn()}`;
    await this.entry.apply();
    // Looks the button up only after rendering, when it is back in the page.
    const focus = () => takeLostFocus(document.getElementById(button));
    afterNextRender({ read: focus }, { injector: this.pageInjector });
  }

  focus(): void {
    this.promoForm.promoCode().focusBoundControl();
  }
}
