import { inject, Service } from '@angular/core';
import type { PaymentMethod } from '../../core/records/payment-method';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/user/user.service';
import { PaymentAliasPipe } from '../pipes/payment-alias.pipe';

/** Finds out which of the saved payment methods a user can choose. */
@Service()
export class UsablePaymentMethodsService {
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly paymentAlias = inject(PaymentAliasPipe);

  /** Returns the methods with which the signed-in user, or the selected role, may pay. Each has its display text. */
  among(methods: readonly PaymentMethod[]): readonly PaymentMethod[] {
    const userId = this.authService.getUserIdFromToken();
    const { selectedRoleOrgContext } = this.userService;
    const named = this.paymentAlias.transform(methods, true);
    return this.paymentAlias.filter(named, userId, true, selectedRoleOrgContext);
  }
}

/** Returns the method that is used if the customer doesn't choose another one. */
export function defaultPaymentMethod(methods: readonly PaymentMethod[]): PaymentMethod | undefined {
  return methods.find(({ preferred }) => preferred) ?? methods[0];
}

/** Adds a new card to the methods. It is the default from now on. */
export function withNewCard(
  methods: readonly PaymentMethod[],
  card: PaymentMethod,
): readonly PaymentMethod[] {
  return [card, ...methods.map((method) => ({ ...method, preferred: false }))];
}
