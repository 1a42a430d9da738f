import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CurrencyService } from '../../../../core/currency.service';
import type { CatalogEntry } from '../../../../core/records/service-item';
import { amountText } from '../../../../core/utilities/money';
import { VidadiSpinnerComponent } from '../../../../shared/spinners/vidadi-spinner.component';

/** The name of a row, optionally with a label before it. */
export interface DisplayName {
  readonly text: string;
  readonly label?: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
}

/** A service that can be chosen. A press on the row opens its details, and a press on the checked box removes it. */
@Component({
  selector: 'app-mat-list-checkbox',
  imports: [MatButton, VidadiSpinnerComponent],
  templateUrl: './mat-list-checkbox.component.html',
  styleUrl: './mat-list-checkbox.component.scss',
})
export class MatListCheckboxComponent {
  private readonly currency = inject(CurrencyService).symbol;

  readonly entry = input<Pick<CatalogEntry, 'service'> & { readonly name?: string }>({});
  readonly displayName = input<DisplayName>({ text: '' });
  readonly checked = input(false, { transform: booleanAttribute });
  readonly alignNameLeft = input(false, { transform: booleanAttribute });
  readonly disableEntry = input(false, { transform: booleanAttribute });
  readonly showEditOptions = input(false, { transform: booleanAttribute });
  readonly warningText = input<string>();
  readonly showPrice = input(false, { transform: booleanAttribute });
  readonly secondaryButtonText = input<string>();
  readonly secondaryButtonPrimary = input(false, { transform: booleanAttribute });
  /** The row's name for tests. The names of its parts begin with it. */
  readonly cypressSelector = input('');

  readonly toggleSelection = output();
  readonly deselectEntryEvent = output();
  readonly editOptionsEvent = output();
  readonly clickSecondaryButtonEvent = output();

  protected readonly text = computed(() => this.displayName().text || (this.entry().name ?? ''));
  /** The box has the same name as its row. */
  protected readonly boxName = computed(() =>
    [this.displayName().label, this.text()].filter(Boolean).join(' - '),
  );
  protected readonly marker = computed(() => this.cypressSelector() || this.text());
  /** Undefined while the price is being loaded, and empty if there is none. */
  protected readonly price = computed(() => {
    const price = this.entry().service?.displayPrice;
    return typeof price === 'number'
      ? `${this.currency()}${amountText(price)}`
      : price === null
        ? ''
        : undefined;
  });

  protected clickBox(click: Event): void {
    // The mark follows the cart. The browser must not change it by itself.
    click.preventDefault();
    if (this.checked()) this.deselectEntryEvent.emit();
    else this.toggleSelection.emit();
  }
}
