/** A card that the payment gateway has taken, as one word that stands for it and can be used once. */
export interface NewCard {
  readonly nonce: string;
  readonly cardholderName: string;
}
