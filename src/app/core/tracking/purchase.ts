import type { Quote, QuoteDiscount } from '../records/quote';

interface SoldService {
  readonly serviceCode?: number;
  readonly name?: string;
  readonly txnTotal?: number;
  readonly productDiscountCode?: string;
}

/** What was booked, and for how much. */
export interface Sale extends Pick<Quote, 'total' | 'tax' | 'discounts'> {
  readonly services?: readonly SoldService[];
}

/** Describes a booking in the tag manager's format. */
export function purchaseOf(
  id: number | undefined,
  { total: revenue, tax, discounts, services = [] }: Sale,
): object {
  // The discount of a single service is reported with that service.
  const isCoupon = ({ code }: QuoteDiscount) => services.every((one) => one.productDiscountCode !== code);
  const coupon = (discounts?.find(isCoupon) ?? discounts?.[0])?.code;
  const products = services.map(({ serviceCode, name, txnTotal, productDiscountCode }) => ({
    id: serviceCode,
    name,
    price: txnTotal,
    coupon: productDiscountCode,
    quantity: 1,
  }));
  return { purchase: { actionField: { id, revenue, tax, ...(coupon && { coupon }) }, products } };
}
