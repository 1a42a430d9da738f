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
  signal,
  viewChild,
} from '@angular/core';
import { FORM_FIELD, FormValueControl, transformedValue } from '@angular/forms/signals';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faCaretDown, faCheck } from '@fortawesome/free-solid-svg-icons';
import { ConstantsService } from '../../core/constants.service';
import { IconComponent } from '../widgets/icon.component';
import { phoneCountries, PhoneCountry, PhoneData } from './phone-number';
import { PhoneNumberService } from './phone-number.service';

/** The typed text and the country in which it is read. */
interface Entry {
  readonly text: string;
  readonly country: PhoneCountry;
}

/**
 * A phone number of one of the countries that the service supports. What is projected appears under it while
 * it is invalid.
 */
@Component({
  selector: 'app-cell-phone',
  imports: [IconComponent, MatError, MatFormField, MatInput, MatLabel, MatPrefix, MatSuffix],
  templateUrl: './cell-phone.component.html',
  styleUrl: './cell-phone.component.scss',
  // What stands below it keeps its place.
  host: { '[style.visibility]': "isShown() ? null : 'hidden'" },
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

  /** Undefined until the backend has named them. */
  private readonly supportedCountries = computed(
    () => this.constantsService.getAppConstants().supportedCountries,
  );
  /** The rules for phone numbers have loaded, or could not be. Before that, every typed number would be refused. */
  private readonly hasAskedForRules = signal(this.phoneNumbers.isLoaded());
  protected readonly isShown = computed(() => !!this.supportedCountries() && this.hasAskedForRules());
  protected readonly countries = computed(() => phoneCountries(this.supportedCountries() ?? []));

  private readonly entry = transformedValue<PhoneData | null, Entry>(this.value, {
    parse: ({ text, country }) => {
      const number = this.phoneNumbers.read(text, country.code);
      return { value: number && { ...number, countryCode: country.code } };
    },
    format: (value) => {
      const country = this.supported(value?.countryCode);
      const text = (country ? value?.nationalNumber : value?.e164Number) ?? '';
      return { text, country: country ?? this.countries()[0] };
    },
  });
  protected readonly country = computed(() => this.entry().country);
  protected readonly text = linkedSignal(() => this.entry().text);
  protected readonly isValid = computed(() => this.phoneNumbers.isValid(this.value()));

  protected readonly icons = { open: faCaretDown, valid: faCheck };

  constructor() {
    afterNextRender(async () => {
      await this.phoneNumbers.load();
      this.hasAskedForRules.set(true);
    });
    // The inner input is not a field of the form, so it has to be told when to show the form's error.
    effect(() => {
      const input = this.input();
      const field = this.formField?.field();
      if (!input || !field) return;
      input.errorState = !!this.errorStateMatcher.isSignalErrorState?.(field);
      input.stateChanges.next();
    });
  }

  /** A typed number may include the calling code of another country than the chosen one. */
  protected type(text: string): void {
    const number = this.phoneNumbers.read(text, this.country().code);
    this.entry.set({ text, country: this.supported(number?.countryCode) ?? this.country() });
  }

  /** A pasted number may be longer than the field allows because of the way it is written. */
  protected paste(event: ClipboardEvent): void {
    const number = this.phoneNumbers.read(event.clipboardData?.getData('text'), this.country().code);
    if (!this.phoneNumbers.isValid(number) || !this.supported(number.countryCode)) return;
    event.preventDefault();
    this.value.set(number);
  }

  protected choose(country: PhoneCountry): void {
    this.entry.set({ text: this.text(), country });
  }

  protected async leave(): Promise<void> {
    this.touch.emit();
    // Without a network there may be no rules yet.
    await this.phoneNumbers.load();
    if (this.text() && !this.value()) this.type(this.text());
    const value = this.value();
    if (this.phoneNumbers.isValid(value) && this.supported(value.countryCode))
      this.text.set(value.nationalNumber);
  }

  focus(): void {
    this.input()?.focus();
  }

  private supported(code?: string): PhoneCountry | undefined {
    return this.countries().find((country) => country.code === code);
  }
}
