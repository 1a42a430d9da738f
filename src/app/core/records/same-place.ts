import type { Location } from './location';

const plain = (text = '') =>
  text
    .toUpperCase()
    .replace(/[\s.,#]+/g, ' ')
    .trim();

const isSameZip = (one: Location, other: Location) => one.zip?.slice(0, 5) === other.zip?.slice(0, 5);

/** Ignores spaces, commas and capital letters. */
export const isSamePlace = (one: Location, other: Location): boolean =>
  !!other.address && plain(one.address) === plain(other.address) && isSameZip(one, other);

const houseNumber = (address = '') => /\d+/.exec(address)?.[0];

/**
 * Returns whether a record belongs to a place that has just been added. The backend may write the street in another
 * way, but changes neither the house number nor the zip code.
 */
export const isSameHouse = (one: Location, other: Location): boolean =>
  houseNumber(one.address) === houseNumber(other.address) && isSameZip(one, other);
