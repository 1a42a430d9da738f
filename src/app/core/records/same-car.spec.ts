import { isCarAsEntered, isSameCar } from './same-car';

const camry = { year: 2016, make: 'Toyota', model: 'Camry' };
const kept = {
  ...camry,
  year: '2016',
  vin: '4T1BF1FK5GU512345',
  license: 'KRT 5120',
  state: 'WA',
  trim: 'LE',
};

it.each([
  [{ vin: '4t1bf1fk5gu512345', license: 'other' }, true],
  [{ license: 'krt5120', state: 'wa' }, true],
  [{ license: 'KRT5120', state: 'OR' }, false],
  [{ vin: 'other', license: 'KRT5120', state: 'WA' }, false],
  [camry, false],
  [{}, false],
])('a car is known by the surest that was told of it: %j', (told, isSame) => {
  expect(isSameCar(kept, told)).toBe(isSame);
});

it.each([
  [kept, { license: 'KRT5120', state: 'WA', ...camry }, true],
  [kept, { vin: kept.vin, ...camry, model: 'Corolla' }, false],
  [kept, camry, false],
  [{ ...camry, trim: 'LE' }, camry, true],
  [{ ...camry, trim: 'LE' }, { ...camry, trim: 'SE' }, false],
])('what was corrected makes another car: %j, %j', (one, entered, isSame) => {
  expect(isCarAsEntered(one, entered)).toBe(isSame);
});
