import { afterNextRender, computed, DestroyRef, inject, Injector, Service, signal } from '@angular/core';
import type { PhoneData } from './phone-number';

/** Reads and checks phone numbers once the rules for them have loaded. Forms appear before that. */
@Service()
export class PhoneNumberService {
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);
  private readonly parser = signal<typeof import('./phone-number-parser') | null>(null);
  readonly isLoaded = computed(() => !!this.parser());

  /**
   * Loads the rules. If that fails, for instance without a connection, the next call tries again. Resolves when the
   * phone fields have read what was typed before, so that a form doesn't replace it by a known number.
   */
  async load(): Promise<void> {
    if (this.parser()) return;
    this.parser.set(await import('./phone-number-parser').catch(() => null));
    if (this.destroyRef.destroyed) return;
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
  }

  read(text: string | undefined, country: string): PhoneData | null {
    return this.parser()?.phoneData(text, country) ?? null;
  }

  /** Before the rules have loaded, each number counts as valid, since it comes from a saved record. */
  isValid(phone: PhoneData | null): phone is PhoneData {
    return this.parser()?.isPhoneNumberValid(phone) ?? phone !== null;
  }
}
