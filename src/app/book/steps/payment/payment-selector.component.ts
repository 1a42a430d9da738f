import { Component, computed, inject, input, output } from '@angular/core';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { PAYMENT_TYPE } from '../../../core/constants/users';
import type { PaymentMethod } from '../../../core/records/payment-method';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { PreauthNoteComponent } from '../../../shared/payment/preauth-note.component';

const COMPONENT = 'PaymentSelectorComponent';

/** The value of the entry for a new card. No saved method has it, since their ids begin at 1. */
const ADD = 0;

/** Lets the customer choose one of the saved payment methods, or add a card. */
@Component({
  selector: 'app-payment-selector',
  imports: [MatFormField, MatLabel, MatOption, MatSelect, PreauthNoteComponent],
  template: `
    <mat-form-field>
      <mat-label>Your Payment Methods</mat-label>
      <mat-select
        #list
        [value]="data().id"
        (opened)="trackFormClick('paymentSelector')"
        (selectionChange)="list.value === add && openForm(list)"
      >
        <mat-option class="add" [value]="add">+ Add Payment</mat-option>
        @for (method of paymentMethods(); track method.id) {
          <!-- This event also reports a method that was shown already: now it is the customer's choice. -->
          <mat-option [value]="method.id" (onSelectionChange)="$event.isUserInput && chosen.emit(method)">
            {{ method.paymentAlias }}
          </mat-option>
        }
      </mat-select>
    </mat-form-field>
    @if (isCreditCard()) {
      <app-preauth-note />
    }
  `,
  styles: `
    mat-option.add {
      background: var(--mat-sys-surface-container);
    }
  `,
  host: { class: 'stack' },
})
export class PaymentSelectorComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly paymentMethods = input<readonly PaymentMethod[]>([]);
  /** The method to show. The record is empty if there is none. */
  readonly data = input<Partial<PaymentMethod>>({});
  readonly chosen = output<PaymentMethod>();
  readonly addPayment = output();

  protected readonly isCreditCard = computed(() => this.data().paymentType === PAYMENT_TYPE.CREDITCARD);
  protected readonly add = ADD;

  protected trackFormClick(field: string): void {
    this.eventTrackingService.clickForm(field, COMPONENT);
  }

  protected openForm(list: MatSelect): void {
    // The former choice stays, whether or not the customer adds a card.
    const { panelOpen } = list;
    list.writeValue(this.data().id);
    // The arrow keys also change the entry while the list is closed. They must not open the form for a new card.
    if (!panelOpen) return;
    this.trackFormClick('newPayment');
    this.addPayment.emit();
  }
}
