/** The market codes of the areas that are served, by the first three digits of their zip codes. */
const markets: Readonly<Record<string, string>> = {
  '606': 'ORD',
  '752': 'DAL',
  '787': 'AUS',
  '850': 'PHX',
  '852': 'PHX',
  '891': 'LAS',
  '900': 'LAX',
  '921': 'SAN',
  '941': 'SFO',
  '972': 'PDX',
  '980': 'SEA',
  '981': 'SEA',
};

/** States by the first two digits of their zip codes, also for some areas that are not served. */
const states: Readonly<Record<string, string>> = {
  '10': 'NY',
  '59': 'MT',
  '60': 'IL',
  '75': 'TX',
  '78': 'TX',
  '83': 'ID',
  '85': 'AZ',
  '86': 'AZ',
  '89': 'NV',
  '90': 'CA',
  '92': 'CA',
  '94': 'CA',
  '97': 'OR',
  '98': 'WA',
};

/** An area without a market is not served. */
export const areaOf = (zip = '') => ({ market: markets[zip.slice(0, 3)], state: states[zip.slice(0, 2)] });

/** Only a part of these zip codes is served, so the street has to be known. */
export const isPartlyServed = (zip = '') => !!areaOf(zip).market && zip.endsWith('99');

/** Partners serve some areas that we don't. */
export const isServedByFixaroo = (zip = '') => zip.startsWith('59');
export const isServedByRavevav = (zip = '') => zip.startsWith('83');
