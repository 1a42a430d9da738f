import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../errors/error-record';

/** A card that the payment gateway has taken. */
export interface NewCard extends CardToken {
  readonly cardholderName: string;
}

/** What is said of a card that the gateway or the backend doesn't take. */
export const cardRefused: ErrorRecord = {
  header: 'Bummer!',
  message:
    "We weren't able to verify your credit card. Please check your credit card information and try again.",
};
