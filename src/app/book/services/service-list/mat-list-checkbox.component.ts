import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { CurrencyService } from '../../../core/currency.service';
import type { CatalogEntry } from '../../../core/records/service-item';
import { amountText } from '../../../core/utilities/money';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';

/** The name of a row, with a word before it that tells what it is. */
export interface DisplayName {
  readonly text: string;
  readonly label?: string;
  readonly bold?: boolean;
  readonly italic?: boolean;
}

/** A service to choose: a press on the row asks for its details, one on its checked box takes it off. */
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
  /** The element marker of the row, which its parts begin theirs with. */
  readonly cypressSelector = input('');

  readonly toggleSelection = output();
  readonly deselectEntryEvent = output();
  readonly editOptionsEvent = output();
  readonly clickSecondaryButtonEvent = output();

  protected readonly text = computed(() => this.displayName().text || (this.entry().name ?? ''));
  /** The box is called like its row. */
  protected readonly boxName = computed(() =>
    [this.displayName().label, this.text()].filter(Boolean).join(' - '),
  );
  protected readonly marker = computed(() => this.cypressSelector() || this.text());
  /** Undefined while it is on its way, empty when there is none to be had. */
  protected readonly price = computed(() => {
    const price = this.entry().service?.displayPrice;
    return typeof price === 'number'
      ? `${this.currency()}${amountText(price)}`
      : price === null
        ? ''
        : undefined;
  });

  protected clickBox(click: Event): void {
    // What is chosen decides about the mark, not the box.
    click.preventDefault();
    if (this.checked()) this.deselectEntryEvent.emit();
    else this.toggleSelection.emit();
  }
}
