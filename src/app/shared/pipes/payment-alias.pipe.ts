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
  const alias = isCard ? `${cardBrands[cardType] ?? 'Unknown'} ending in ${last4}` : typeName;
  return markDefault && preferred ? `Default (${alias})` : alias;
}

@Injectable({ providedIn: 'root' })
@Pipe({ name: 'paymentAlias' })
export class PaymentAliasPipe implements PipeTransform {
  /** The methods with their display texts. */
  transform(
    methods: readonly PaymentMethod[] | null | undefined,
    markDefault = false,
  ): readonly PaymentMethod[] {
    return (methods ?? []).map((method) => ({ ...method, paymentAlias: paymentAlias(method, markDefault) }));
  }

  /**
   * The methods that a user may choose from: the user's own, or those of everybody in the organisation. Users without
   * one are offered the default of whoever pays for the account.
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
