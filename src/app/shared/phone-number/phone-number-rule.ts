/*
 * Makes a phone field required and valid only if PhoneNumberService accepts its value; until the
 * rules load, that is any non-null one.
 */
import { inject } from '@angular/core';
import { required, SchemaPath, validate } from '@angular/forms/signals';
import type { PhoneData } from './phone-number';
import { PhoneNumberService } from './phone-number.service';

export function phoneNumberRule(path: SchemaPath<PhoneData | null>): void {
  const phoneNumbers = inject(PhoneNumberService);
  required(path);
  validate(path, ({ value }) => (phoneNumbers.isValid(value()) ? null : { kind: 'phoneNumber' }));
}
