/*
 * Drives the phone field inside a real signal form, with the countries supplied by a signal and
 * with the actual number rules. show() prepares the countries, rules, component and form value,
 * and returns a type() helper that imitates typing and leaving the field. Two tests stub load(),
 * so that typing happens while there are no rules, and then restore it to see the text read later.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { form, FormField } from '@angular/forms/signals';
import { ConstantsService } from '../../core/constants.service';
import { CellPhoneComponent } from './cell-phone.component';
import type { PhoneData } from './phone-number';
import { phoneData } from './phone-number-parser';
import { phoneNumberRule } from './phone-number-rule';
import { PhoneNumberService } from './phone-number.service';

const constants = signal<{ supportedCountries?: readonly string[] }>({});

@Component({
  imports: [CellPhoneComponent, FormField],
  template: '<app-cell-phone [formField]="phone" />',
})
class HostComponent {
  readonly phone = form(signal<PhoneData | null>(null), phoneNumberRule);
}

describe('CellPhoneComponent', () => {
  async function show(supportedCountries: readonly string[] | undefined, stored: PhoneData | null = null) {
    constants.set({ supportedCountries });
    TestBed.configureTestingModule({
      providers: [{ provide: ConstantsService, useValue: { getAppConstants: constants } }],
    });
    await TestBed.inject(PhoneNumberService).load();
    const fixture = TestBed.createComponent(HostComponent);
    const phone = fixture.componentInstance.phone();
    phone.value.set(stored);
    await fixture.whenStable();
    const input = (fixture.nativeElement as HTMLElement).querySelector('input');
    const type = async (text: string) => {
      if (!input) throw new Error('There is no field.');
      input.value = text;
      input.dispatchEvent(new Event('input'));
      // Leaving matters: the field brings a valid number into its national form only then.
      input.dispatchEvent(new Event('blur'));
      await fixture.whenStable();
    };
    return { phone, input, type };
  }

  it('accepts a number of any supported country, and removes it when the user empties the field', async () => {
    const { phone, input, type } = await show(['United States', 'Canada']);
    await type('6045550123');
    expect(input?.value).toBe('(604) 555-0123');
    expect(phone.value()).toEqual(phoneData('+16045550123'));
    expect(phone.valid()).toBe(true);

    await type('');
    expect(phone.value()).toBeNull();
    expect(phone.valid()).toBe(false);
  });

  // A Canadian number, an Australian one and one that is too short. The first two are parsed, but
  // stored with the code US, which doesn't match the country of the number, so they are invalid
  // and the text stays as typed.
  it.each(['604 555 0123', '+61 412 345 678', '206 555'])(
    'refuses %s if only the United States are supported',
    async (text) => {
      const { phone, input, type } = await show(['United States']);
      await type(text);
      expect(phone.valid()).toBe(false);
      expect(input?.value).toBe(text);
    },
  );

  it('reads a number that was typed before the countries and the rules for numbers had loaded', async () => {
    const load = vi.spyOn(PhoneNumberService.prototype, 'load').mockResolvedValue();
    const { phone, input, type } = await show(undefined);
    await type('0412345678');
    expect(phone.valid()).toBe(false);

    load.mockRestore();
    await TestBed.inject(PhoneNumberService).load();
    // The rules alone aren't enough, since without countries the field assumes the United States.
    // This change makes it read the text again as Australian, in an effect, hence the waiting.
    constants.set({ supportedCountries: ['Australia'] });
    await vi.waitFor(() => expect(phone.value()).toEqual(phoneData('+61412345678')));
    expect(phone.valid()).toBe(true);
    expect(input?.value).toBe('0412345678');
  });

  it('has read what was typed when the rules have loaded, so that no form replaces it', async () => {
    const load = vi.spyOn(PhoneNumberService.prototype, 'load').mockResolvedValue();
    const { phone, type } = await show(['United States']);
    await type('206 555 0177');
    load.mockRestore();
    await TestBed.inject(PhoneNumberService).load();
    // Checked without waiting, since load() itself resolves only after a render in which the field
    // has read the text.
    expect(phone.value()).toEqual(phoneData('+12065550177'));
  });

  it('shows a saved number without changing it', async () => {
    const stored = phoneData('+61412345678');
    const { phone, input } = await show(['United States', 'Australia'], stored);
    expect(input?.value).toBe('0412 345 678');
    // The very same object, so displaying it wrote nothing back.
    expect(phone.value()).toBe(stored);
  });
});
