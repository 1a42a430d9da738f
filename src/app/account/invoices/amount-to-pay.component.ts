import { Component, input, linkedSignal, model } from '@angular/core';
import { MatFormField, MatPrefix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { payable } from './invoice-list';

/**
 * Lets the customer enter how much of a balance to pay. The host gets the amount while the customer types. The field
 * shows the corrected amount when the customer leaves it.
 */
@Component({
  selector: 'app-amount-to-pay',
  imports: [MatFormField, MatInput, MatPrefix],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <span matTextPrefix>$&nbsp;</span>
      <input
        #field
        matInput
        inputmode="decimal"
        autocomplete="off"
        [attr.aria-label]="label()"
        [value]="text()"
        (input)="type(field.value)"
        (change)="text.set(amount().toFixed(2))"
      />
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      width: 130px;
      margin: 0;
    }
  `,
})
export class AmountToPayComponent {
  readonly label = input.required<string>();
  readonly balance = input.required<number>();
  readonly amount = model.required<number>();

  protected readonly text = linkedSignal<number, string>({
    source: this.amount,
    computation: (amount, previous) =>
      previous && this.read(previous.value) === amount ? previous.value : amount.toFixed(2),
  });

  protected type(text: string): void {
    this.text.set(text);
    this.amount.set(this.read(text));
  }

  private read(text: string): number {
    return payable(Number(text.replaceAll(',', '')), this.balance());
  }
}
