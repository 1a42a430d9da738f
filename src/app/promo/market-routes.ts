import type { Route, Routes } from '@angular/router';
import { MARKETS } from '../core/constants/markets';

type Page = Pick<Route, 'component' | 'loadComponent'>;

/** Cities that promotions name although a market beside them serves them, and a market of promotions only. */
const furtherCities = [
  ['inland-empire', 'inland_empire'],
  ['trenton', 'philadelphia'],
  ['baltimore', 'washington_dc'],
] as const;

/** Links with these addresses, underscores and all, are out there. */
const oddAddresses: Readonly<Partial<Record<string, { alone: string; withCode: string }>>> = {
  corpus_christi: { alone: 'corpus_christi', withCode: 'corpus_christi' },
  new_york: { alone: 'new_york', withCode: 'new-york' },
};

/** The page at the address of every market, alone and followed by a promo code. */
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
