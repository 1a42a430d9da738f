/*
 * Maps service codes to the hint that is shown above the notes, with a general question for the
 * remaining codes.
 */
import { SERVICE_CODE } from '../../../../core/constants/services';

const hints: Readonly<Record<number, string>> = {
  [SERVICE_CODE.DIAG2]: 'Give us a little information about what is going on with your car.',
  [SERVICE_CODE.EMISSIONS]:
    'Give us any Service Codes on your failure report so we can come better prepared.',
  [SERVICE_CODE.DIAG]:
    'Please describe what issue(s) you are experiencing and we will do our best to come prepared to fix them in a single stop!',
  [SERVICE_CODE.CUSTOM]: '',
  [SERVICE_CODE.AC]:
    'Please provide a brief summary of the A/C issues as you perceive them in order to better assist you.',
};

/**
 * Used only for codes without an entry in `hints`: `??` replaces undefined, but keeps every text
 * that is listed there.
 */
const anythingElse =
  'Is there anything else you want us to take a look at or other services you want us to add to your service?';

/** Returns what the customer should tell the technician about a service. */
export const serviceHint = (code = 0) => hints[code] ?? anythingElse;
