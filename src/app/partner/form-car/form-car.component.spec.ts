/*
 * Drives the form through the outputs of its child components and checks which vehicle
 * `vehicleData` answers after each step. The helpers call the listeners in the template directly,
 * so no lookup is sent. The cases share the same plate, VIN and vehicles, and each opens a form of
 * its own. Together they cover the switch between looked-up and described vehicles, and what
 * happens to values that were typed but not looked up.
 */
import { TestBed } from '@angular/core/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { FormCarComponent } from './form-car.component';

const plate = { license: 'ABC123', state: 'WA' };
const accord: Vehicle = { year: 2017, make: 'Honda', model: 'Accord', ...plate };
const escape: Vehicle = { year: 2020, make: 'Ford', model: 'Escape' };
const vin = '1M8GDM9AXKP042788';

describe('FormCarComponent', () => {
  // Children are found by element name, so `say` fails with an error if the view that holds the
  // child isn't shown.
  function open() {
    const fixture = TestBed.createComponent(FormCarComponent);
    const { debugElement, componentInstance: form } = fixture;
    const page = fixture.nativeElement as HTMLElement;
    TestBed.tick();
    const say = (part: string, output: string, value: unknown) => {
      debugElement.query(({ name }) => name === `app-${part}`).triggerEventHandler(output, value);
      TestBed.tick();
    };
    const lookUp = () => {
      say('license-lookup', 'plateChange', plate);
      say('license-lookup', 'found', accord);
    };
    // The second choice is the description by hand. It has to be opened first, since the selector
    // isn't there before.
    const choose = (vehicle: Vehicle | null) => {
      page.querySelectorAll('input')[1].click();
      TestBed.tick();
      say('year-make-model-selector', 'described', vehicle);
    };
    return { fixture, form, page, say, lookUp, choose };
  }

  it('answers the vehicle that was chosen last, without details of another one', () => {
    const { fixture, form, page, say, lookUp, choose } = open();
    lookUp();
    expect(form.vehicleData()).toEqual(accord);
    // A null description also empties the plate, because it replaces a vehicle that was looked up.
    choose(null);
    expect(form.vehicleData()).toBeNull();
    choose(escape);
    expect(form.vehicleData()).toEqual(escape);
    say('vin-lookup', 'found', accord);
    expect(form.vehicleData()).toEqual(accord);

    fixture.componentRef.setInput('showSubmit', true);
    const handedOver = vi.fn();
    form.notifyParent.subscribe(handedOver);
    TestBed.tick();
    page.querySelector<HTMLElement>('button.accent')?.click();
    expect(handedOver).toHaveBeenCalledWith([accord]);
    expect(form.vehicleData()).toBeNull();
  });

  it.each([
    ['another plate', 'license-lookup', 'plateChange', { ...plate, license: 'ABC124' }],
    ['another state', 'license-lookup', 'plateChange', { ...plate, state: 'OR' }],
    ['a VIN', 'vin-lookup', 'vinChange', vin],
  ])('answers no vehicle after %s was entered but not looked up', (_, part, output, value) => {
    const { form, say, lookUp } = open();
    lookUp();
    say(part, output, value);
    expect(form.vehicleData()).toBeNull();
    // Upper case and spaces don't count: "abc 123" is compared as "ABC123", so with the VIN empty
    // again the earlier find is valid without a new lookup.
    say('license-lookup', 'plateChange', { ...plate, license: 'abc 123' });
    say('vin-lookup', 'vinChange', '');
    expect(form.vehicleData()).toEqual(accord);
  });

  it('gives a vehicle chosen by hand the plate and the VIN that were typed for it', () => {
    const { form, say, choose } = open();
    say('license-lookup', 'plateChange', plate);
    // Nothing had been found for the plate, so choosing by hand keeps it.
    choose(escape);
    expect(form.vehicleData()).toEqual({ ...escape, ...plate });
    say('vin-lookup', 'vinChange', vin);
    expect(form.vehicleData()).toEqual({ ...escape, ...plate, vin });
  });
});
