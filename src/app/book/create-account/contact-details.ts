import { hidden, required, SchemaPathTree } from '@angular/forms/signals';
import type { NewCustomerAnswers } from '../../core/user/account-setup';
import { emailRule } from '../../shared/forms/email-rule';
import { fullNameRule } from '../../shared/forms/name-rule';
import type { PhoneData } from '../../shared/phone-number/phone-number';

/** What a visitor says about themselves to become a customer while booking. */
export interface ContactDetails extends NewCustomerAnswers {
  readonly accountName: string;
  readonly email: string;
  readonly phone: PhoneData | null;
  /** How the partner whose link brought the visitor knows them. */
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

/** What is not asked for here may be missing: a visitor without a phone number books, too. */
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
