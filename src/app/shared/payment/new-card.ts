import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { CardToken } from '../../platform/card-gateway/card-gateway';
import type { ErrorRecord } from '../errors/error-record';

/** A card that the payment gateway has accepted. */
export interface NewCard extends CardToken {
  readonly cardholderName: string;
}

/** The error for a card that the gateway or the backend has refused. */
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

/** Whether the response code means that the card itself was refused. */
export const isCardRefusal = (responseCode?: number): boolean => refusals.includes(responseCode);
