import { TestBed } from '@angular/core/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { FormCarComponent } from './form-car.component';

it('a vehicle is what was chosen last, and nothing of another one', () => {
  const fixture = TestBed.createComponent(FormCarComponent);
  const { debugElement, componentInstance: form } = fixture;
  const say = (selector: string, output: string, vehicle: Vehicle | null) => {
    debugElement.query(({ name }) => name === selector).triggerEventHandler(output, vehicle);
    TestBed.tick();
  };
  TestBed.tick();
  const accord: Vehicle = { year: 2017, make: 'Honda', model: 'Accord', license: 'ABC123', state: 'WA' };
  say('app-license-lookup', 'found', accord);
  expect(form.vehicleData()).toEqual(accord);

  (fixture.nativeElement as HTMLElement).querySelectorAll('input')[1].click();
  TestBed.tick();
  expect(form.vehicleData()).toEqual(accord);
  say('app-year-make-model-selector', 'described', null);
  expect(form.vehicleData()).toBeNull();
  const escape: Vehicle = { year: 2020, make: 'Ford', model: 'Escape' };
  say('app-year-make-model-selector', 'described', escape);
  expect(form.vehicleData()).toEqual(escape);
  say('app-vin-lookup', 'found', accord);
  expect(form.vehicleData()).toEqual(accord);

  fixture.componentRef.setInput('showSubmit', true);
  const handedOver = vi.fn();
  form.notifyParent.subscribe(handedOver);
  TestBed.tick();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('button.accent')?.click();
  expect(handedOver).toHaveBeenCalledWith([accord]);
  expect(form.vehicleData()).toBeNull();
});
