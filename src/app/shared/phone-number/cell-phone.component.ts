import {
  afterNextRender,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { FORM_FIELD, FormValueControl, transformedValue } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faCaretDown } from '@fortawesome/free-solid-svg-icons/faCaretDown';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { ConstantsService } from '../../core/constants.service';
import { IconComponent } from '../widgets/icon.component';
import { phoneCountries, PhoneCountry, PhoneData } from './phone-number';
import { PhoneNumberService } from './phone-number.service';

/** What the user has typed, if anything, and the code of the country for which it is read. */
interface Entry {
  readonly typed?: string;
  readonly country?: string;
}

/**
 * A field for a phone number of one of the supported countries. The user can type before the countries and the rules
 * for numbers have loaded, but the number is read only after that. Projected content appears below the field while it
 * is invalid.
 */
@Component({
  selector: 'app-cell-phone',
  imports: [IconComponent, MatError, MatFormField, MatInput, MatLabel, MatPrefix, MatSuffix],
  templateUrl: './cell-phone.component.html',
  styleUrl: './cell-phone.component.scss',
})
export class CellPhoneComponent implements FormValueControl<PhoneData | null> {
  private readonly constantsService = inject(ConstantsService);
  private readonly phoneNumbers = inject(PhoneNumberService);
  private readonly formField = inject(FORM_FIELD, { optional: true, self: true });
  private readonly errorStateMatcher = inject(ErrorStateMatcher);
  private readonly input = viewChild(MatInput);

  readonly value = model<PhoneData | null>(null);
  readonly label = input('Phone');
  readonly disabled = input(false);
  readonly required = input(false);
  readonly touch = output();

  protected readonly countries = computed(() =>
    phoneCountries(this.constantsService.getAppConstants().supportedCountries ?? []),
  );

  private readonly entry = transformedValue<PhoneData | null, Entry>(this.value, {
    parse: ({ typed, country }) => {
      const { code } = this.supported(country) ?? this.countries()[0];
      const number = this.phoneNumbers.read(typed, code);
      return { value: number && { ...number, countryCode: code } };
    },
    format: (value) => ({ country: value?.countryCode }),
  });
  protected readonly country = computed(() => this.supported(this.entry().country) ?? this.countries()[0]);
  protected readonly text = linkedSignal(() => {
    const value = this.value();
    const known = this.supported(value?.countryCode) ? value?.nationalNumber : value?.e164Number;
    return this.entry().typed ?? known ?? '';
  });
  protected readonly isValid = computed(() => this.phoneNumbers.isValid(this.value()));

  protected readonly icons = { open: faCaretDown, valid: faCheck };

  constructor() {
    afterNextRender(() => void this.phoneNumbers.load());
    effect(() => {
      if (this.phoneNumbers.isLoaded() && this.countries()) untracked(() => this.readAgain());
    });
    // The inner input is no field of the form, so this effect tells it when to show the form's error.
    effect(() => {
      const input = this.input();
      const field = this.formField?.field();
      if (!input || !field) return;
      input.errorState = !!this.errorStateMatcher.isSignalErrorState?.(field);
      input.stateChanges.next();
    });
  }

  /** Reads the typed text. It may include the calling code of another country than the chosen one. */
  protected type(text: string): void {
    const number = this.phoneNumbers.read(text, this.country().code);
    const country = this.supported(number?.countryCode) ?? this.country();
    this.entry.set({ typed: text, country: country.code });
  }

  protected choose(country: PhoneCountry): void {
    this.entry.set({ typed: this.text(), country: country.code });
  }

  protected async leave(): Promise<void> {
    this.touch.emit();
    // The rules may not have loaded yet, for instance without a connection.
    await this.phoneNumbers.load();
    if (!this.value()) this.readAgain();
    const value = this.value();
    if (this.phoneNumbers.isValid(value) && this.supported(value.countryCode))
      this.text.set(value.nationalNumber);
  }

  private readAgain(): void {
    const { typed } = this.entry();
    if (typed) this.type(typed);
  }

  focus(): void {
    this.input()?.focus();
  }

  private supported(code?: string): PhoneCountry | undefined {
    return this.countries().find((country) => country.code === code);
  }
}
