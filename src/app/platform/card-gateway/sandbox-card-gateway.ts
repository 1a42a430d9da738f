/*
 * Imitates the hosted card fields with ordinary inputs that it puts into the page's containers.
 * Each field keeps its text in a signal, and the validity of the whole card is computed from these
 * signals. When the card is tokenized, the same rules decide whether it is refused with the
 * invalid keys or turned into a nonce made of its brand, last digits and expiry. The fields have
 * to be removed before others can be created in the same containers.
 */
import { computed, signal } from '@angular/core';
import {
  CardFieldErrors,
  CardFieldKey,
  CardFieldPlace,
  CardFieldPlaces,
  CardFields,
  CardGateway,
  CardGatewayError,
  CardToken,
} from './card-gateway';

/**
 * Stands in for the payment gateway in the sandbox. It accepts every card number with a valid check digit. The nonce
 * says which card it was ("visa-1111-12-2030"), so that the sandbox's backend can store it, or refuse it: 4111 1111
 * 1111 1111 is a good card, 4000 0000 0000 0002 a declined one.
 */
export class SandboxCardGateway implements CardGateway {
  async createFields(clientToken: string, places: CardFieldPlaces): Promise<CardFields> {
    if (!clientToken) throw new CardGatewayError('client');
    // `fetch` rejects when the server cannot be reached, but not for an HTTP error status. A 404
    // therefore still counts as a connection.
    await fetch('/sandbox/cards').catch(() => {
      throw new CardGatewayError('connection');
    });
    const keys = Object.keys(places) as CardFieldKey[];
    return new SandboxCardFields(keys.map((key) => new CardField(key, places[key])));
  }
}

class SandboxCardFields implements CardFields {
  /**
   * `computed` runs its function only when it is read, so it may refer to `fields` before the
   * constructor has finished.
   */
  readonly isFilled = computed(() => this.fields.every(({ text }) => text() !== ''));
  readonly isValid = computed(() => this.fields.every((field) => field.isValid()));

  constructor(private readonly fields: readonly CardField[]) {}

  async tokenize(): Promise<CardToken> {
    // This has to come before the search for invalid fields, which would otherwise report every
    // field of an empty form.
    if (this.fields.every(({ text }) => text() === '')) throw new CardGatewayError('other');
    const invalid = this.fields.filter((field) => !field.isValid());
    if (invalid.length > 0) {
      const invalidKeys = invalid.map(({ key }) => key);
      throw new CardGatewayError('invalid', invalidKeys);
    }
    const number = this.text('number');
    const last4 = number.slice(-4);
    const [expMonth, expYear] = [this.text('expirationMonth'), this.text('expirationYear')];
    // For "4111 1111 1111 1111", month 12 and year 2030, the nonce is "visa-1111-12-2030".
    return { nonce: [brand(number), last4, expMonth, expYear].join('-'), last4, expMonth, expYear };
  }

  describe(errors: CardFieldErrors): void {
    for (const field of this.fields) field.describe(errors[field.key] ?? '');
  }

  focus(field: CardFieldKey): void {
    this.fields.find(({ key }) => key === field)?.focus();
  }

  async remove(): Promise<void> {
    for (const field of this.fields) field.remove();
  }

  private text(key: CardFieldKey): string {
    return this.fields.find((field) => field.key === key)?.text() ?? '';
  }
}

class CardField {
  private readonly container: Element;
  private readonly input = document.createElement('input');
  /**
   * The typed text without its spaces. The input itself keeps them, so people see the number as
   * they grouped it.
   */
  readonly text = signal('');

  constructor(
    readonly key: CardFieldKey,
    { container, placeholder }: CardFieldPlace,
  ) {
    const place = document.querySelector(container);
    // Refusing an occupied container keeps two inputs from ending up in one place.
    if (!place || place.childElementCount > 0) throw new CardGatewayError('fields');
    this.container = place;
    this.input.placeholder = placeholder;
    this.input.ariaLabel = placeholder;
    this.input.autocomplete = autocomplete[key];
    this.input.inputMode = 'numeric';
    this.input.style.cssText =
      'width: 100%; height: 100%; padding: 0; border: 0; outline: 0; background: none; font: inherit';
    this.input.addEventListener('input', () => {
      // The text must be set first, because `isValid` and `mark` below read it.
      this.text.set(this.input.value.replaceAll(' ', ''));
      // Typing takes the invalid mark away, so a half-typed number is not shown as wrong. Leaving
      // the field decides that again, and an empty field is not marked then.
      this.mark({ valid: this.isValid(), invalid: false });
      if (this.isValid()) this.describe('');
    });
    this.input.addEventListener('focus', () => this.mark({ focused: true }));
    this.input.addEventListener('blur', () =>
      this.mark({ focused: false, invalid: this.text() !== '' && !this.isValid() }),
    );
    place.append(this.input);
  }

  isValid(): boolean {
    return isValid[this.key](this.text());
  }

  describe(error: string): void {
    this.input.ariaDescription = error;
  }

  focus(): void {
    this.input.focus();
  }

  remove(): void {
    this.input.remove();
    // The classes sit on the container, which stays on the page, so they would otherwise show up
    // on the next field put there.
    this.mark({ focused: false, valid: false, invalid: false });
  }

  /**
   * Toggles only the states it is given: focusing a field, for instance, leaves its valid mark
   * alone.
   */
  private mark(states: Readonly<Record<string, boolean>>): void {
    for (const [state, on] of Object.entries(states)) {
      this.container.classList.toggle(`braintree-hosted-fields-${state}`, on);
    }
    this.input.style.color = this.isValid() ? 'var(--vidadi-success)' : 'inherit';
  }
}

const autocomplete: Readonly<Record<CardFieldKey, AutoFill>> = {
  number: 'cc-number',
  expirationMonth: 'cc-exp-month',
  expirationYear: 'cc-exp-year',
  cvv: 'cc-csc',
  postalCode: 'postal-code',
};

const isValid: Readonly<Record<CardFieldKey, (text: string) => boolean>> = {
  number: (text) => /^\d{13,19}$/.test(text) && hasCheckDigit(text),
  // Accepts "1" as well as "01", up to "12", but neither "0" nor "13".
  expirationMonth: (text) => /^(0?[1-9]|1[0-2])$/.test(text),
  expirationYear: (text) => /^\d{4}$/.test(text) && Number(text) >= new Date().getFullYear(),
  cvv: (text) => /^\d{3,4}$/.test(text),
  postalCode: (text) => text.length >= 3,
};

/**
 * The Luhn check: counted from the right, every second digit is doubled, and 9 is subtracted from
 * results above 9. For 4000 0000 0000 0002 the sum is 2 + 8 = 10, which is divisible by 10, so the
 * number is valid.
 */
function hasCheckDigit(number: string): boolean {
  const sum = [...number].reverse().reduce((total, digit, place) => {
    const value = Number(digit) * (place % 2 ? 2 : 1);
    return total + (value > 9 ? value - 9 : value);
  }, 0);
  return sum % 10 === 0;
}

/**
 * The first digit alone decides; a number that starts with 2, for example, becomes "card".
 */
function brand(number: string): string {
  const brands: Readonly<Record<string, string>> = { 3: 'amex', 4: 'visa', 5: 'mastercard', 6: 'discover' };
  return brands[number.charAt(0)] ?? 'card';
}
