import { computed, Directive, input, model, output } from '@angular/core';
import { FormValueControl, transformedValue } from '@angular/forms/signals';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatFormField, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faMagnifyingGlass } from '@fortawesome/free-solid-svg-icons/faMagnifyingGlass';
import { faXmark } from '@fortawesome/free-solid-svg-icons/faXmark';
import { HideSuggestionsDirective } from '../forms/hide-suggestions.directive';
import { IconComponent } from '../widgets/icon.component';
import type { SearchDataSource, SearchItem } from './search-data-source';

/** The components and directives that search-selector.html uses. */
export const searchSelectorParts = [
  HideSuggestionsDirective,
  IconComponent,
  MatAutocomplete,
  MatAutocompleteTrigger,
  MatFormField,
  MatIconButton,
  MatInput,
  MatLabel,
  MatOption,
  MatPrefix,
  MatSuffix,
];

/**
 * A field that finds a record when the user types a part of its name. The value is null until the text matches a
 * record. To empty the field, call `clear`: if the value is null already, setting null again doesn't remove the text.
 */
@Directive()
export abstract class SearchSelectorBase<Item> implements FormValueControl<Item | null> {
  readonly dataSource = input.required<SearchDataSource<Item>>();
  readonly value = model<Item | null>(null);
  readonly placeholder = input('');
  readonly disabled = input(false);
  readonly touch = output();

  abstract readonly label: string;

  protected readonly text = transformedValue<Item | null, string>(this.value, {
    parse: (text) => {
      const named = this.dataSource()
        .search(text)
        .find(({ display }) => display === text);
      return { value: named?.value ?? null };
    },
    format: (value) => (value ? this.dataSource().displayValue(value) : ''),
  });
  protected readonly list = computed(() => this.dataSource().search(this.text()));

  protected readonly icons = { clear: faXmark, search: faMagnifyingGlass };

  clear(): void {
    this.text.set('');
  }

  protected choose({ value }: SearchItem<Item>): void {
    this.value.set(value);
  }

  protected displayWith(item: SearchItem<unknown> | null): string {
    return item?.display ?? '';
  }
}
