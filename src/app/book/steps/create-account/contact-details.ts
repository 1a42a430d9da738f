import { hidden, required, SchemaPathTree } from '@angular/forms/signals';
import type { NewCustomerAnswers } from '../../../core/user/account-setup';
import { emailRule } from '../../../shared/forms/email-rule';
import { fullNameRule } from '../../../shared/forms/name-rule';
import type { PhoneData } from '../../../shared/phone-number/phone-number';

/** What visitors say about themselves to become customers while they book. */
export interface ContactDetails extends NewCustomerAnswers {
  readonly accountName: string;
  readonly email: string;
  readonly phone: PhoneData | null;
  /** The id under which the partner knows the visitor whom the partner's link has brought. */
  readonly externalId: string;
  readonly company: string;
  /** The number of an insurance or warranty claim. */
  readonly authorization: string;
}

export const emptyContact: ContactDetails = {
  accountName: '',
  email: '',
  phone: null,
  externalId: '',
  company: '',
  authorization: '',
  referral: '',
  referralOther: '',
  klaviyoEmailNotificationEnabled: true,
  klaviyoSmsNotificationEnabled: true,
};

/** Fields that the page doesn't ask for may stay empty. A visitor can also book without a phone number. */
export function contactRules(
  path: SchemaPathTree<ContactDetails>,
  asksFor: { readonly externalId: () => boolean; readonly company: () => boolean },
): void {
  fullNameRule(path.accountName);
  required(path.email);
  emailRule(path.email);
  hidden(path.externalId, { when: () => !asksFor.externalId() });
  required(path.externalId);
  hidden(path.company, { when: () => !asksFor.company() });
  required(path.company);
}
