import type { Location } from './location';

const plain = (text = '') =>
  text
    .toUpperCase()
    .replace(/[\s.,#]+/g, ' ')
    .trim();

/** As people write it: blanks, commas and capital letters make no difference. */
export const isSamePlace = (one: Location, other: Location): boolean =>
  !!other.address &&
  plain(one.address) === plain(other.address) &&
  one.zip?.slice(0, 5) === other.zip?.slice(0, 5);

/** As the backend keeps it: it writes a street its own way, but leaves the house number and the zip code. */
export const isSameHouse = (one: Location, other: Location): boolean =>
  parseInt(one.address ?? '') === parseInt(other.address ?? '') &&
  one.zip?.slice(0, 5) === other.zip?.slice(0, 5);
