import { RESPONSE_CODE } from '../constants/response-code';

/** What events call the backend's answer to a promo code. Without an answer there is no code. */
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
