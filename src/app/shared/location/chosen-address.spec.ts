/*
 * Plays through what can happen between the choice of an address and the arrival of its place.
 * Each case chooses, edits the form while the promise is pending, and compares the form once
 * `settled` resolves.
 */
import { signal } from '@angular/core';
import type { Place } from '../../platform/maps/places';
import { ChosenAddress } from './chosen-address';

const text = '100 Saguaro Street, Phoenix, AZ, USA';
/**
 * The street line already holds the chosen text, while the town is still that of the address
 * before it.
 */
const former = { address: text, city: 'Seattle', state: 'WA', zip: '98101' };
const place = { name: '100 Saguaro Street', city: 'Phoenix' } as Place;

it.each([
  ['fills in the place', place, {}, { address: place.name, city: 'Phoenix' }],
  ['empties the former town if the place is unknown', null, {}, { city: '', state: '', zip: '' }],
  ['leaves what has been entered since', null, { city: 'Mesa' }, { city: 'Mesa', state: '', zip: '' }],
  [
    'keeps what was typed after the address',
    place,
    { address: `${text} Apt 4` },
    { address: `${place.name} Apt 4`, city: 'Phoenix' },
  ],
  [
    'knows no town for an address that was typed in place of the chosen one',
    place,
    { address: '1 Elm St' },
    { address: '1 Elm St', city: '', state: '', zip: '' },
  ],
])('%s', async (_, found, entered, expected) => {
  const form = signal(former);
  const address = new ChosenAddress(form, ({ name, city }) =>
    form.update((all) => ({ ...all, address: name, city })),
  );
  // `choose` reads the form synchronously, so it must come before the update. That way the Seattle
  // values count as former, and "Mesa" as entered since.
  address.choose({ text, place: Promise.resolve(found) });
  form.update((all) => ({ ...all, ...entered }));
  await address.settled();
  expect(form()).toEqual({ ...former, ...expected });
});
