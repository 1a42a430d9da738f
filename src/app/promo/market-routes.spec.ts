/*
 * Runs the market routes through a real router and checks which market and promo code each address
 * yields, irregular addresses included.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { marketRoutes } from './market-routes';

describe('marketRoutes', () => {
  // "new-york" alone is no market address, so it is read as a promo code, whereas "new-york/SAVE"
  // finds the market.
  it.each([
    ['seattle', 'seattle', undefined],
    ['st-louis/SAVE', 'st_louis', 'SAVE'],
    ['trenton', 'philadelphia', undefined],
    ['baltimore/SAVE', 'washington_dc', 'SAVE'],
    ['new_york', 'new_york', undefined],
    ['new-york', undefined, 'new-york'],
    ['new-york/SAVE', 'new_york', 'SAVE'],
    ['corpus_christi/SAVE', 'corpus_christi', 'SAVE'],
  ])('read %s as the market %s and the code %s', async (address, market, promoCode) => {
    // The general code route comes last because the router takes the first match. Empty children
    // make the routes valid without a component.
    const routes = [...marketRoutes({}), { path: ':promoCode' }].map((route) => ({ ...route, children: [] }));
    TestBed.configureTestingModule({ providers: [provideRouter(routes)] });
    const router = TestBed.inject(Router);
    await router.navigateByUrl(`/${address}`);
    const { data, params } = router.routerState.snapshot.root.firstChild ?? {};
    expect([data?.['market'], params?.['promoCode']]).toEqual([market, promoCode]);
  });
});
