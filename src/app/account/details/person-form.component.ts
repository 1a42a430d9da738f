/*
 * Edits the person held by Profile in a form that works on its own copy of the details. The copy
 * is taken once, when the component is created, and the phone number may be filled in later, when
 * its parser has loaded. Saving sends the fields the user has changed, and the saved event follows
 * only if the form hasn't been edited again in the meantime.
 */
import { Component, computed, inject, input, output, signal, untracked } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatError, MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import type { UserData } from '../../core/records/user-data';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { answerRule } from '../../shared/forms/answer-rule';
import { emailRule } from '../../shared/forms/email-rule';
import { ErrorsAfterSubmitDirective } from '../../shared/forms/errors-after-submit.directive';
import { CellPhoneComponent } from '../../shared/phone-number/cell-phone.component';
import type { PhoneData } from '../../shared/phone-number/phone-number';
import { phoneNumberRule } from '../../shared/phone-number/phone-number-rule';
import { PhoneNumberService } from '../../shared/phone-number/phone-number.service';
import { Profile } from './profile';

interface EnteredPerson {
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: PhoneData | null;
}

export type PersonField = keyof EnteredPerson;

/** Edits some of the user's details, and also asks for any others that are missing. */
@Component({
  selector: 'app-person-form',
  imports: [
    CellPhoneComponent,
    ErrorComponent,
    ErrorsAfterSubmitDirective,
    FormField,
    FormRoot,
    MatButton,
    MatError,
    MatFormField,
    MatInput,
    MatLabel,
  ],
  templateUrl: './person-form.component.html',
  styles: `
    form {
      max-width: 600px;
    }
  `,
})
export class PersonFormComponent {
  private readonly profile = inject(Profile);
  private readonly phoneNumbers = inject(PhoneNumberService);

  readonly fields = input.required<readonly PersonField[]>();
  readonly saved = output();
  readonly cancelled = output();

  protected readonly error = signal<ErrorRecord | null>(null);

  /**
   * The initial value calls knownPerson(), which uses profile and phoneNumbers, so those two
   * fields must stay above this one, and the form below it.
   */
  private readonly entered = signal(this.knownPerson());
  protected readonly personForm = form(
    this.entered,
    (path) => {
      answerRule(path.firstName);
      answerRule(path.lastName);
      required(path.email);
      emailRule(path.email);
      phoneNumberRule(path.phone);
    },
    { submission: { action: () => this.save() } },
  );

  /**
   * Adds to the requested fields those that are invalid at this moment: with fields set to
   * firstName and an empty e-mail address, both are shown. The form is read untracked, because
   * otherwise a missing field would disappear as soon as the user had typed a valid value.
   */
  protected readonly shown = computed(() => {
    const all = Object.keys(untracked(this.entered)) as PersonField[];
    const missing = all.filter((field) => untracked(() => this.personForm[field]().invalid()));
    return new Set<PersonField>([...this.fields(), ...missing]);
  });

  constructor() {
    void this.readKnownPhone();
  }

  private knownPerson(): EnteredPerson {
    // The defaults cover a person whose record isn't there yet, which Profile gives as an empty
    // object.
    const { firstName = '', lastName = '', email = '', ...person } = untracked(this.profile.person);
    const { phoneE164, phone, countryCode } = person;
    // The international number wins over the national one, and an empty string counts as missing.
    // The country falls back to US.
    const known = this.phoneNumbers.read(phoneE164 || phone, countryCode || 'US');
    return { firstName, lastName, email, phone: known };
  }

  /** Fills in the known phone number. The code that parses it may load after the form is shown. */
  private async readKnownPhone(): Promise<void> {
    // A number that the user has entered while the code was loading is kept. Filling in the model
    // doesn't make the field dirty, so save() doesn't send the known number back.
    await this.phoneNumbers.load();
    this.entered.update((entered) => ({ ...entered, phone: entered.phone ?? this.knownPerson().phone }));
  }

  private async save(): Promise<void> {
    this.error.set(null);
    // Kept for the comparison after the request. Each edit replaces the value with a new object,
    // so the same reference means that nothing was typed while waiting.
    const person = this.personForm().value();
    // Sends only what the user has changed here: another row or tab may have saved the rest in the meantime.
    const changed = (Object.keys(person) as PersonField[]).filter((field) =>
      this.personForm[field]().dirty(),
    );
    const entered = Object.fromEntries(changed.map((field) => [field, person[field]]));
    const failure = await this.profile.save(toChanges(entered, this.profile.person()));
    if (failure) this.error.set(failure);
    // What the user has typed in the meantime is not saved yet.
    else if (this.personForm().value() === person) this.saved.emit();
  }
}

/**
 * Turns the changed fields into the form of the user's record, where one phone entry becomes up to
 * three properties. Without a phone, neither number nor country is sent. The check is against
 * undefined, so a record with an empty phoneE164 still gets the international number.
 */
function toChanges({ phone, ...entered }: Partial<EnteredPerson>, { phoneE164 }: UserData): UserData {
  if (!phone) return entered;
  const { nationalNumber, countryCode, e164Number } = phone;
  // The record of a second person contains the number only in its national form.
  return {
    ...entered,
    phone: nationalNumber,
    countryCode,
    ...(phoneE164 !== undefined && { phoneE164: e164Number }),
  };
}
