import { mileageFrom } from '../utilities/mileage';

/**
 * What entries of these lists can't do without, by the name of the list. The backend has a few entries without it. They
 * are left out, so that people can still use the others.
 */
const needed: ReadonlyMap<string, readonly string[]> = new Map([
  ['addons', ['service']],
  ['availability', ['startDate', 'endDate']],
  ['calendar', ['day']],
  ['catalog', ['name']],
  ['options', ['name']],
]);

const isMissing = (value: unknown): boolean =>
  value === null || (typeof value === 'string' && value.startsWith('0000-00-00'));

/**
 * Turns a record of the backend's into one as our types describe it. For a missing value the backend writes null, or a
 * date of zeros. These fields are removed, since default values apply only to fields that are not there.
 */
export function tidied<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.filter((entry) => !isMissing(entry)).map(tidied) as Value;
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value).filter(([, field]) => !isMissing(field));
  return Object.fromEntries(fields.map(([name, field]) => [name, readField(name, tidied(field))])) as Value;
}

function readField(name: string, field: unknown): unknown {
  // People have written some mileages as they liked.
  if (name === 'mileage' && typeof field === 'string')
    return mileageFrom(field) ?? (Number(field) === 0 ? 0 : field);
  const fields = needed.get(name);
  if (!fields || !Array.isArray(field)) return field;
  return field.filter((entry) => typeof entry !== 'object' || fields.every((one) => one in entry));
}
