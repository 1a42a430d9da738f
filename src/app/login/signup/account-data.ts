/*
 * Defines the values of the sign-up form, their initial state and the rules they must meet. The
 * rules get what they need to know about the visitor as functions, so they follow later changes of
 * the signals behind them. Fields that do not concern a visitor are hidden by rule, not removed
 * from the data.
 */
import { hidden, pattern, required, SchemaPathTree } from '@angular/forms/signals';
import { PAYMENT_TYPE } from '../../core/constants/users';
import type { NewCustomerAnswers } from '../../core/user/account-setup';
import { emailRule } from '../../shared/forms/email-rule';
import { fullNameRule } from '../../shared/forms/name-rule';
import { accountPasswordRules } from '../../shared/forms/new-password-rules';
import { zipRule } from '../../shared/forms/zip-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';

/** What a visitor fills in to become a customer. */
export interface AccountData extends NewCustomerAnswers {
  readonly name: string;
  readonly email: string;
  readonly phone: PhoneData | null;
  readonly zip: string;
  readonly company: string;
  readonly paymentType: number | null;
  readonly cardholderName: string;
  readonly password: string;
  readonly passwordConfirm: string;
}

export const emptyAccount: AccountData = {
  name: '',
  email: '',
  phone: null,
  zip: '',
  company: '',
  paymentType: null,
  cardholderName: '',
  password: '',
  passwordConfirm: '',
  referral: '',
  referralOther: '',
  klaviyoEmailNotificationEnabled: true,
  klaviyoSmsNotificationEnabled: true,
};

/** What the form's rules depend on beside its own values. */
export interface SignupKind {
  readonly isFleet: () => boolean;
  /** Only fleets that a sales representative invited choose how they pay. */
  readonly choosesPayment: () => boolean;
  readonly zipLength: () => number;
}

export function accountRules(
  path: SchemaPathTree<AccountData>,
  { isFleet, choosesPayment, zipLength }: SignupKind,
): void {
  fullNameRule(path.name);
  // A last name of a single letter is probably an initial.
  pattern(path.name, /^\S+\s\S{2,}$/);
  required(path.email);
  emailRule(path.email);
  phoneNumberRule(path.phone);
  zipRule(path.zip, zipLength);

  // A hidden field does not count towards the form's validity, so `required` needs no condition:
  // an empty company does not stop a private visitor. Hiding leaves the value as it is, so whoever
  // reads the data must check `isFleet` too.
  hidden(path.company, { when: () => !isFleet() });
  required(path.company);
  hidden(path.paymentType, { when: () => !choosesPayment() });
  required(path.paymentType);
  // Visible only if both hold: the visitor may choose, and has chosen the credit card. The sign-up
  // page reads this state to decide whether a card is needed, so a change here also changes who
  // pays by card.
  hidden(path.cardholderName, {
    when: ({ valueOf }) => !choosesPayment() || valueOf(path.paymentType) !== PAYMENT_TYPE.CREDITCARD,
  });
  required(path.cardholderName);

  accountPasswordRules(path.password, path.passwordConfirm);

  hidden(path.referralOther, { when: ({ valueOf }) => valueOf(path.referral) !== 'Other' });
  required(path.referralOther);
}
