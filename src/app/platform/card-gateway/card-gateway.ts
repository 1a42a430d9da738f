import type { Signal } from '@angular/core';

export type CardFieldKey = 'number' | 'expirationMonth' | 'expirationYear' | 'cvv' | 'postalCode';

/** Where a field goes (a selector of an element on the page) and what it says while it is empty. */
export interface CardFieldPlace {
  readonly container: string;
  readonly placeholder: string;
}

export type CardFieldPlaces = Readonly<Record<CardFieldKey, CardFieldPlace>>;

/**
 * The payment gateway. The card is typed into frames that belong to the gateway, so its number never passes through
 * this page. The page only gets a nonce, which the backend can use once.
 */
export interface CardGateway {
  /**
   * Fills the containers; each must have a height of its own. While people type, a container has the class
   * "braintree-hosted-fields-valid", "-invalid" or "-focused". Fails with a `CardGatewayError`.
   */
  createFields(clientToken: string, places: CardFieldPlaces): Promise<CardFields>;
}

/** What the gateway returns for a card. */
export interface CardToken {
  /** Can be used once. */
  readonly nonce: string;
  /** The last digits of its number. */
  readonly last4: string;
  readonly expMonth: string;
  readonly expYear: string;
}

/** What is wrong with each field; null if nothing is. */
export type CardFieldErrors = Readonly<Record<CardFieldKey, string | null>>;

export interface CardFields {
  /** Whether something has been typed into each field. */
  readonly isFilled: Signal<boolean>;
  /** Whether all fields are filled in correctly, as far as the gateway can tell before it is asked. */
  readonly isValid: Signal<boolean>;
  /** Sends the card to the gateway. Fails with a `CardGatewayError`. */
  tokenize(): Promise<CardToken>;
  /** Passes the fields' errors on to screen readers. */
  describe(errors: CardFieldErrors): void;
  focus(field: CardFieldKey): void;
  /** Removes the fields from their containers, so that new fields can be put there. */
  remove(): Promise<void>;
}

export class CardGatewayError extends Error {
  constructor(
    readonly reason: 'connection' | 'client' | 'fields' | 'invalid' | 'other',
    readonly invalidFieldKeys: readonly CardFieldKey[] = [],
  ) {
    super(`card gateway: ${reason}`);
  }
}
