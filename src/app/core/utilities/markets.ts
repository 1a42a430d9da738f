import { MARKETS } from '../constants/markets';
import { ownValue } from './records';

// These codes differ from the markets table, where Orange County has another code and three places are missing.
const marketCodes: Readonly<Record<string, string>> = {
  dallas: 'DAL',
  las_vegas: 'LAS',
  los_angeles: 'LAX',
  orange_county: 'SNA',
  phoenix: 'PHX',
  portland: 'PDX',
  san_diego: 'SAN',
  seattle: 'SEA',
  austin: 'AUS',
  houston: 'IAH',
  sacramento: 'SMF',
  inland_empire: 'ONT',
  oakland: 'OAK',
  san_francisco: 'SFO',
  san_jose: 'SJC',
  chicago: 'ORD',
  san_antonio: 'SAT',
  denver: 'DEN',
  trenton: 'TTN',
  cleveland: 'CLE',
  kansas_city: 'MCI',
  st_louis: 'STL',
  philadelphia: 'PHL',
  washington_dc: 'DCA',
  detroit: 'DTW',
  pittsburgh: 'PIT',
  out_of_area: 'OUT',
};

/** Returns the key of a market that was stored by its key ("seattle") or by its code ("SEA", "OUT"). */
export function marketKey(market: string): string {
  const byCode = Object.keys(marketCodes).find((key) => marketCodes[key] === market);
  return byCode ?? (convertMarketCodeToString(market) || market);
}

/** Returns whether the market stands for a place outside our service area. */
export function isOutOfArea(market: string | null | undefined): boolean {
  return marketKey(market ?? '') === 'out_of_area';
}

/** "SEA" gives "seattle". */
export function convertMarketCodeToString(code: string): string {
  return MARKETS.find((row) => row.code === code)?.market ?? '';
}

/** "seattle" gives "SEA". */
export function convertMarketStringToCode(market: string): string {
  return ownValue(marketCodes, marketKey(market)) ?? '';
}

/** "san_diego" gives "San Diego". */
export function convertMarketStringToUpperCase(market: string): string {
  const key = marketKey(market);
  return MARKETS.find((row) => row.market === key)?.label ?? '';
}
