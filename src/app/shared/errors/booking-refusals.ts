import { RESPONSE_CODE } from '../../core/constants/response-code';
import { codeOf, Outcome } from '../../core/requests/outcome';
import type { ErrorRecord } from './error-record';

/** The reason why the backend refused a booking. */
export interface BookingRefusal extends ErrorRecord {
  /** What the customer has to choose again. */
  readonly step?: 'location' | 'schedule' | 'payment';
  /** Somebody else has already booked or deleted the quote. */
  readonly isGone?: boolean;
  /** Other texts for the dialog that books a quote, and for the quote's card. */
  readonly inBooker?: ErrorRecord;
  readonly onCard?: ErrorRecord;
}

/** Refusals after which the customer can still do something, by their code. */
const refusals: Readonly<Record<number, BookingRefusal | undefined>> = {
  [RESPONSE_CODE.NO_AVAILABILITY]: {
    step: 'schedule',
    header: 'Bummer!',
    message: 'Your chosen time is no longer available. Please go back and pick another time.',
    inBooker: {
      header: 'Bummer!',
      message: 'Your chosen time is no longer available. Please pick a time and try again.',
    },
    onCard: { message: "It looks like that time doesn't work anymore. Please select another time!" },
  },
};

export const bookingRefusal = (outcome: Outcome<unknown>) => refusals[codeOf(outcome) ?? 0];
