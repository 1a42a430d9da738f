import { RESPONSE_CODE } from '../constants/response-code';

/** The event log's name for the backend's answer to a promo code. Leave out `responseCode` if there was no answer. */
export function promoCodeOutcome(responseCode?: number): string {
  switch (responseCode) {
    case RESPONSE_CODE.SUCCESS:
      return 'success';
    case RESPONSE_CODE.INVALID_VALUE:
      return 'error - invalid discount code';
    case RESPONSE_CODE.INELIGIBLE_DISCOUNT:
      return 'error - ineligible for discount';
    default:
      return 'error';
  }
}
