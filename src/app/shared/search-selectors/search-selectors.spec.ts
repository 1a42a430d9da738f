/*
 * Tests the vehicle source alone, then the selector with that source behind a real input. Both
 * parts build the source through `sourceOf`, which replaces the user service with a fake. The
 * component tests type and click through the DOM, then compare the `value` signal with the text
 * left in the input.
 */
import { TestBed } from '@angular/core/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { UserService } from '../../core/user/user.service';
import { VehicleSearchSource } from './vehicle-search-source';
import { VidadiVehicleSearchSelectorComponent } from './vidadi-vehicle-search-selector.component';

const ford: Vehicle = { id: 1, year: 2015, make: 'Ford', model: 'F150' };
/**
 * Differs from `ford` only in its id, so both have the same displayed name and only the chosen
 * entry can tell them apart.
 */
const otherFord: Vehicle = { ...ford, id: 2 };
const honda: Vehicle = { id: 3, year: 2018, make: 'Honda', model: 'Civic', label: 'Red one' };

/**
 * The fake has only `user`, because the vehicle source reads nothing else from the service. The
 * provider has to be configured before `inject` creates the source.
 */
function sourceOf(vehicles: readonly Vehicle[]): VehicleSearchSource {
  const userService = { user: () => ({ vehicles }) };
  TestBed.configureTestingModule({ providers: [{ provide: UserService, useValue: userService }] });
  return TestBed.inject(VehicleSearchSource);
}

describe('VehicleSearchSource', () => {
  // Typed text matches in either case, in the order of the records. Empty text is contained in
  // every name, so it finds all three vehicles.
  it.each([
    ['FORD', [ford, otherFord]],
    ['red one - 2018', [honda]],
    ['', [ford, otherFord, honda]],
    ['tesla', []],
  ])('finds vehicles by "%s"', (text, vehicles) => {
    const found = sourceOf([ford, otherFord, honda]).search(text);
    expect(found.map(({ value }) => value)).toEqual(vehicles);
  });

  it('lists only the first 30 of many vehicles', () => {
    // The index replaces the id of `ford`, so the ids run from 0 to 4999 under one name. The
    // expected result is therefore ids 0 to 29, in order.
    const fleet = Array.from({ length: 5000 }, (_, id) => ({ ...ford, id }));
    expect(
      sourceOf(fleet)
        .search('ford')
        .map(({ value }) => value),
    ).toEqual(fleet.slice(0, 30));
  });
});

describe('VidadiVehicleSearchSelectorComponent', () => {
  async function show(initial: Vehicle | null = null) {
    const dataSource = sourceOf([ford, otherFord, honda]);
    const fixture = TestBed.createComponent(VidadiVehicleSearchSelectorComponent);
    fixture.componentRef.setInput('dataSource', dataSource);
    fixture.componentRef.setInput('value', initial);
    await fixture.whenStable();
    const input = (fixture.nativeElement as HTMLElement).querySelector('input') as HTMLInputElement;
    // Setting `value` from code fires no event, so the `input` event is dispatched by hand.
    const type = async (text: string) => {
      input.focus();
      input.value = text;
      input.dispatchEvent(new Event('input'));
      await fixture.whenStable();
    };
    // `value` is the signal itself, so a test that calls it later reads the current selection.
    return { fixture, input, type, value: fixture.componentInstance.value };
  }

  it('selects the chosen entry, even if others have the same name', async () => {
    const { fixture, input, type, value } = await show();
    await type('ford');
    // The options are rendered in an overlay outside the component's element, hence the search in
    // `document`. Index 1 is `otherFord`; a lookup by name alone would give `ford`, the first of
    // the two.
    document.querySelectorAll<HTMLElement>('mat-option')[1].click();
    await fixture.whenStable();
    expect(value()).toBe(otherFord);
    expect(input.value).toBe('2015 Ford F150');
  });

  it('selects the vehicle whose name is typed exactly, and no other', async () => {
    const { input, type, value } = await show(honda);
    expect(input.value).toBe('Red one - 2018 Honda Civic');
    // This text is contained in the honda's name but doesn't equal it. The value becomes null, yet
    // the text must stay so that the user can go on typing.
    await type('Red one');
    expect(value()).toBeNull();
    expect(input.value).toBe('Red one');
    await type('Red one - 2018 Honda Civic');
    expect(value()).toBe(honda);
  });

  it('is emptied by its clear button, even if the text matches no vehicle', async () => {
    const { fixture, input, type } = await show();
    await type('tesla');
    // If the button isn't found, nothing is clicked, and the check below fails because "tesla" is
    // still in the input.
    (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('[aria-label="Clear"]')?.click();
    await fixture.whenStable();
    expect(input.value).toBe('');
  });
});
