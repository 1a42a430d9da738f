/*
 * Answers questions about makes, models and engines, and makes up a vehicle for a VIN or plate.
 * Everything is computed from fixed lists and nothing is stored. Both the list of models and
 * `identify` use `modelsOf`, so an identified vehicle has ids that the client also finds in the
 * lists.
 */
import { SELECT_LISTS } from '../../src/app/core/constants/select-lists.ts';
import type { Vehicle } from '../../src/app/core/records/vehicle.ts';
import type { Operations } from './operation.ts';
import { done, forClient } from './operation.ts';
import { anyMake, engines, models, tireSizes, trims } from './seeds/vehicle-models.ts';

const numbered = (names: readonly string[], firstId: number) =>
  names.map((name, index) => ({ id: firstId + index, name }));

/**
 * Ids grow out of the parent's id: make 12 has models from 1201 on, and model 1201 has trims from
 * 12011 on. They stay distinct up to 100 models for a make and 10 trims for a model. A make
 * without its own list gets `anyMake`.
 */
function modelsOf(makeId: number) {
  const make = SELECT_LISTS.vehicleMakes.find((one) => one.makeId === makeId)?.make ?? '';
  return numbered(models[make] ?? anyMake, makeId * 100 + 1).map((model) => ({
    ...model,
    subModels: numbered(trims, model.id * 10 + 1),
  }));
}

const known = Object.keys(models);

/**
 * Finds a vehicle for every VIN that could be one, and for every plate that does not begin with "NONE". The same
 * identifier always finds the same vehicle.
 */
export function identify({ vin, license, state }: Vehicle): Vehicle | undefined {
  // A VIN has 17 letters or digits, without I, O and Q. If it does not fit, the plate can still
  // identify the vehicle.
  const isVin = /^[A-HJ-NPR-Z\d]{17}$/i.test(vin ?? '');
  if (!isVin && (!license || /^none/i.test(license))) return undefined;

  const name = (vin || license || '').toUpperCase();
  // The remainder keeps the seed below 9973. For "AB" it goes from 7 to 7 * 31 + 65 = 282, then to
  // 282 * 31 + 66 = 8808. Every choice below uses this one seed, which makes the result
  // repeatable.
  const seed = [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 9973, 7);
  const pick = <T>(list: readonly T[]): T => list[seed % list.length];
  const { make, makeId } = SELECT_LISTS.vehicleMakes.find((one) => one.make === pick(known)) ?? {};
  const { subModels, ...model } = pick(modelsOf(makeId ?? 0));
  const trim = pick(subModels);
  const engine = pick(numbered(engines, 1));
  return {
    year: 2005 + (seed % 18),
    makeId,
    make,
    modelId: model.id,
    model: model.name,
    trimId: trim.id,
    trim: trim.name,
    engineId: engine.id,
    engine: engine.name,
    transmission: 1,
    drivetrain: 1,
    tireSizeOptions: tireSizes,
    vin,
    license,
    state,
  };
}

export const vehicleCatalog: Operations = {
  '/user/lookupvehicle': forClient((wanted: Vehicle) => done({ vehicle: identify(wanted) })),

  '/user/getvehiclemakes': forClient(() =>
    done({ makes: SELECT_LISTS.vehicleMakes.map(({ makeId, make }) => ({ id: makeId, name: make })) }),
  ),
  '/user/getvehiclemodels': forClient(({ makeId }: { makeId: number }) => done({ models: modelsOf(makeId) })),
  '/user/getvehicleengines': forClient(() => done({ engines: numbered(engines, 1) })),
};
