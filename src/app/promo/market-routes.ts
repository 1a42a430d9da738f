import type { Route, Routes } from '@angular/router';
import { MARKETS } from '../core/constants/markets';

type Page = Pick<Route, 'component' | 'loadComponent'>;

/**
 * Cities whose promotions have addresses of their own, each with its market. Trenton and Baltimore belong to
 * neighbouring markets, and the first market exists only in promotions.
 */
const furtherCities = [
  ['inland-empire', 'inland_empire'],
  ['trenton', 'philadelphia'],
  ['baltimore', 'washington_dc'],
] as const;

/** Irregular addresses that existing links use. */
const oddAddresses: Readonly<Partial<Record<string, { alone: string; withCode: string }>>> = {
  corpus_christi: { alone: 'corpus_christi', withCode: 'corpus_christi' },
  new_york: { alone: 'new_york', withCode: 'new-york' },
};

/** Two routes for each market: its address alone, and with a promo code after it. */
export function marketRoutes(page: Page): Routes {
  const markets = MARKETS.map(({ market }) => {
    const address = market.replaceAll('_', '-');
    return { market, ...(oddAddresses[market] ?? { alone: address, withCode: address }) };
  });
  const cities = furtherCities.map(([address, market]) => ({ market, alone: address, withCode: address }));
  return [...markets, ...cities].flatMap(({ market, alone, withCode }) => [
    { path: alone, data: { market }, ...page },
    { path: `${withCode}/:promoCode`, data: { market }, ...page },
  ]);
}
