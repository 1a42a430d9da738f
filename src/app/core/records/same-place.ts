import type { Location } from './location';

const plain = (text = '') =>
  text
    .toUpperCase()
    .replace(/[\s.,#]+/g, ' ')
    .trim();

const isSameZip = (one: Location, other: Location) => one.zip?.slice(0, 5) === other.zip?.slice(0, 5);

/** Spaces, commas and capital letters make no difference. */
export const isSamePlace = (one: Location, other: Location): boolean =>
  !!other.address && plain(one.address) === plain(other.address) && isSameZip(one, other);

const houseNumber = (address = '') => /\d+/.exec(address)?.[0];

/**
 * For a place that has just been added: the backend may write the street in another way, but keeps the house number, if
 * there is one, and the zip code.
 */
export const isSameHouse = (one: Location, other: Location): boolean =>
  houseNumber(one.address) === houseNumber(other.address) && isSameZip(one, other);
