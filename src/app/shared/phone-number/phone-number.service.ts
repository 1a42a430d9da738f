import { computed, Service, signal } from '@angular/core';
import type { PhoneData } from './phone-number';

/** Reads and judges phone numbers once the rules for them have come. A form shows before that. */
@Service()
export class PhoneNumberService {
  private readonly parser = signal<typeof import('./phone-number-parser') | null>(null);
  readonly isLoaded = computed(() => !!this.parser());

  /** Without a network they don't come; the next call asks again. */
  async load(): Promise<void> {
    if (!this.parser()) this.parser.set(await import('./phone-number-parser').catch(() => null));
  }

  read(text: string | undefined, country: string): PhoneData | null {
    return this.parser()?.phoneData(text, country) ?? null;
  }

  /** Until the rules have loaded, a number from somebody's record counts as valid. */
  isValid(phone: PhoneData | null): phone is PhoneData {
    return this.parser()?.isPhoneNumberValid(phone) ?? phone !== null;
  }
}
