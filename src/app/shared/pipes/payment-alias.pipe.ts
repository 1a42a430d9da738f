import { Injectable, Pipe, PipeTransform } from '@angular/core';
import { PAYMENT_TYPE } from '../../core/constants/users';
import type { PaymentMethod } from '../../core/records/payment-method';
import type { OrgContext } from '../../core/records/user-role';
import { isNotEmpty } from '../../core/utilities/emptiness';

const cardBrands: Readonly<Record<string, string>> = {
  1: 'Visa',
  2: 'MasterCard',
  3: 'Discover',
  4: 'American Express',
};

/** "Default (Visa ending in 4242)" */
export function paymentAlias(method: PaymentMethod, markDefault = false): string {
  const { paymentType, cardType = '', last4, typeName = '', preferred } = method;
  const isCard = paymentType === PAYMENT_TYPE.CREDITCARD;
  const brand = cardBrands[cardType] ?? 'Unknown';
  const card = last4 ? `${brand} ending in ${last4}` : brand;
  const alias = isCard ? card : typeName;
  return markDefault && preferred ? `Default (${alias})` : alias;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'paymentAlias' })
export class PaymentAliasPipe implements PipeTransform {
  /** Adds its display text to each method. */
  transform(
    methods: readonly PaymentMethod[] | null | undefined,
    markDefault = false,
  ): readonly PaymentMethod[] {
    return (methods ?? []).map((method) => ({ ...method, paymentAlias: paymentAlias(method, markDefault) }));
  }

  /**
   * Returns the methods that a user may choose: the user's own and, in an organisation, those of all its members. Users
   * without a method of their own may choose the default method of the account that pays for theirs.
   */
  filter(
    methods: readonly PaymentMethod[] | null | undefined,
    userId: number | null | undefined,
    includeVehicleMethods: boolean,
    orgContext: OrgContext | null | undefined,
  ): readonly PaymentMethod[] {
    const all = methods ?? [];
    const offered = all.filter(
      (method) =>
        (includeVehicleMethods || !method.vehicleId) && (isNotEmpty(orgContext) || method.userId === userId),
    );
    if (offered.length > 0) return offered;
    const fallback = all.find((method) => !method.vehicleId && method.userId !== userId && method.preferred);
    return fallback ? [fallback] : [];
  }
}
