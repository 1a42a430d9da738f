import { RESPONSE_CODE } from '../../core/constants/response-code';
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

const refusals: readonly (number | undefined)[] = [
  RESPONSE_CODE.PAYMENTERROR_CREATEUSER,
  RESPONSE_CODE.PAYMENTERROR_ADDMETHOD,
  RESPONSE_CODE.PAYMENTERROR_ADDMETHOD_NUM,
];

/** Whether the backend's answer to a new card means that the card is no good. */
export const isCardRefusal = (responseCode?: number): boolean => refusals.includes(responseCode);
