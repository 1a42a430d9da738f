/*
 * Tests the selector through its real select fields, with `UserService` answering from fixed
 * lists. Each test calls `show` to render a vehicle, makes choices by label and text, and then
 * compares `complete()` or the emitted `described` values. The cases cover automatic choices,
 * vehicles with names only, missing lists, a retry, and what a new choice removes.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { TestBed } from '@angular/core/testing';
import { MatSelectHarness } from '@angular/material/select/testing';
import type { Vehicle } from '../../core/records/vehicle';
import { answered } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { YearMakeModelSelectorComponent } from './year-make-model-selector.component';

const makes = [
  { id: 1, name: 'Honda' },
  { id: 2, name: 'Toyota' },
];
/**
 * Two trims, so that none is chosen automatically, even with `takesDefaults`.
 */
const subModels = [
  { id: 211, name: 'LE' },
  { id: 212, name: 'XLE' },
];
/**
 * Corolla has no trims, so it is complete without a choice of trim.
 */
const models = [
  { id: 21, name: 'Camry', subModels },
  { id: 22, name: 'Corolla', subModels: [] },
];
/**
 * A single engine is what `takesDefaults` needs to choose it without a click.
 */
const engines = [{ id: 5, name: '2.5L' }];

const camry: Vehicle = {
  license: 'ABC1234',
  year: 2015,
  makeId: 2,
  make: 'Toyota',
  modelId: 21,
  model: 'Camry',
  trimId: 211,
  trim: 'LE',
  engineId: 5,
  engine: '2.5L',
  transmission: 1,
};

describe('YearMakeModelSelectorComponent', () => {
  // The spies must be in place before the component is created, since it requests the makes on its
  // own. Years need no spy, because they come from a constant.
  async function show(data: Vehicle, { hasLists = true, forFleets = false } = {}) {
    const users = TestBed.inject(UserService);
    const done = { responseCode: 100 };
    // Without lists, the requests are still answered, but with empty arrays.
    const listed = <Entry>(list: readonly Entry[]) => (hasLists ? list : []);
    vi.spyOn(users, 'getVehicleMakes').mockReturnValue(answered({ ...done, makes: listed(makes) }));
    vi.spyOn(users, 'getVehicleModels').mockReturnValue(answered({ ...done, models: listed(models) }));
    vi.spyOn(users, 'getVehicleEngines').mockReturnValue(answered({ ...done, engines: listed(engines) }));
    const fixture = TestBed.createComponent(YearMakeModelSelectorComponent);
    fixture.componentRef.setInput('data', data);
    fixture.componentRef.setInput('forFleets', forFleets);
    fixture.autoDetectChanges();
    await fixture.whenStable();
    const loader = TestbedHarnessEnvironment.loader(fixture);
    // The field is looked up anew for each choice, because trim and engine appear only after
    // earlier choices. A string must match the whole option text, so 'LE' does not pick 'XLE'.
    const choose = async (label: string, text: string) =>
      (await loader.getHarness(MatSelectHarness.with({ label }))).clickOptions({ text });
    return { selector: fixture.componentInstance, fixture, choose };
  }

  it('tells its host about an engine that is chosen automatically', async () => {
    const { selector, fixture, choose } = await show({});
    fixture.componentRef.setInput('takesDefaults', true);
    const described = vi.fn();
    selector.described.subscribe(described);
    await choose('Year', '2015');
    await choose('Make', 'Toyota');
    // Year and make are chosen, but the model is still missing, so there is no description yet.
    expect(described).toHaveBeenLastCalledWith(null);
    await choose('Model', 'Camry');
    await choose('Trim', 'LE');
    // The test began with an empty vehicle and chose neither plate nor transmission, so these two
    // are not expected. The engine is, although nobody clicked it.
    const { license: _, transmission: _unknown, ...expected } = camry;
    expect(described).toHaveBeenLastCalledWith(expected);
  });

  it('finds the ids of a vehicle that has only names', async () => {
    // The year is a text and the names differ in case from the lists, yet the result has the
    // number 2015 and the ids 2 and 21. No trim is expected, since Camry has two and none was
    // given.
    const { selector } = await show({ year: '2015', make: 'TOYOTA', model: 'camry' });
    const { year, makeId, make, modelId, model } = camry;
    expect(selector.complete()).toEqual({ year, makeId, make, modelId, model });
  });

  it("leaves what the user hasn't corrected as it is, even if the lists don't contain it", async () => {
    // With empty lists, the vehicle's own values have to serve as options. Otherwise `complete()`
    // would find no make and return null.
    const { selector } = await show(camry, { hasLists: false });
    expect(selector.complete()).toEqual(camry);
  });

  it('loads the makes again if they failed to load', async () => {
    const { selector, fixture, choose } = await show({}, { hasLists: false });
    // The answers change before the retry. The models need a new answer as well, or there would be
    // no Corolla to choose later.
    vi.spyOn(TestBed.inject(UserService), 'getVehicleMakes').mockReturnValue(
      answered({ responseCode: 100, makes }),
    );
    vi.spyOn(TestBed.inject(UserService), 'getVehicleModels').mockReturnValue(
      answered({ responseCode: 100, models }),
    );
    // If there were no button, nothing would be clicked here, and the test would fail at the
    // choice of the make.
    (fixture.nativeElement as HTMLElement).querySelector('button')?.click();
    await fixture.whenStable();
    // The choices run one at a time, because the models are requested only once year and make are
    // known.
    for (const [label, text] of [
      ['Year', '2015'],
      ['Make', 'Toyota'],
      ['Model', 'Corolla'],
    ])
      await choose(label, text);
    expect(selector.complete()).toMatchObject({ make: 'Toyota', model: 'Corolla' });
  });

  // `toEqual` treats an undefined property like a missing one, so these entries mean that the
  // value must be gone.
  const xle = { ...camry, trimId: 212, trim: 'XLE', engineId: undefined, engine: undefined };
  // Built on `xle`, so the engine is already removed here, too.
  const corolla = { ...xle, modelId: 22, model: 'Corolla', trimId: undefined, trim: undefined };

  it.each([
    ['another trim removes the engine', 'Trim', 'XLE', false, xle],
    ['another model removes the trim, too', 'Model', 'Corolla', false, corolla],
    [
      'another trim also removes transmission and drivetrain for fleets',
      'Trim',
      'XLE',
      true,
      { ...xle, transmission: undefined },
    ],
    [
      'another model also removes the plate, transmission and drivetrain for fleets',
      'Model',
      'Corolla',
      true,
      { ...corolla, license: undefined, transmission: undefined },
    ],
  ])('%s', async (_, label, text, forFleets, expected) => {
    // Each case starts from the complete Camry and makes a single choice, so any other difference
    // is a consequence of that choice.
    const { selector, choose } = await show(camry, { forFleets });
    await choose(label, text);
    expect(selector.complete()).toEqual(expected);
  });
});
