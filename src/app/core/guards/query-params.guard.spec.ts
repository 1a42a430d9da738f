/*
 * Runs `queryParamsGuard` in a real router and judges it by the final address, `localStorage`, the
 * user record and the calls to `pushLayer`. The empty parent route and its child `promo` both
 * carry the guard, so one link can pass through it twice, while `dealer` redirects with a guard of
 * its own.
 */
import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Angulartics2GoogleTagManager } from 'angulartics2';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { UserService } from '../user/user.service';
import { queryParamsGuard } from './query-params.guard';

describe('queryParamsGuard', () => {
  const pushLayer = vi.fn();

  beforeEach(() => {
    // The mock is shared by the tests of this block, so it must forget earlier calls.
    pushLayer.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: Angulartics2GoogleTagManager, useValue: { pushLayer } },
        provideRouter([
          {
            path: '',
            canActivate: [queryParamsGuard],
            children: [
              { path: 'promo', canActivate: [queryParamsGuard], children: [] },
              { path: 'dealer', canActivate: [() => inject(Router).parseUrl('/book')], children: [] },
              { path: '**', children: [] },
            ],
          },
        ]),
      ],
    });
  });

  async function open(address: string): Promise<string> {
    const router = TestBed.inject(Router);
    await router.navigateByUrl(address);
    // Redirects have been followed by now, so this is the last address, not the requested one.
    return router.url;
  }

  // In the first row, `source` wins and the unused `utm_source` is left over for `extraParams`. In
  // the second, `keyword` is stored later under the same key and overwrites `a`.
  it.each<[string, Readonly<Record<string, string>>]>([
    ['source=a&utm_source=b', { utm_source: 'a', extraParams: '{"utmsource":"b"}' }],
    ['utm_term=a&keyword=b', { utm_term: 'b' }],
    ['utm_campaign=spring&gclid=x-1', { utm_campaign: 'spring', gclid: 'x-1', extraParams: '{}' }],
    ['foo_bar=x-y.z&t=SECRET', { extraParams: '{"foobar":"xyz"}' }],
    ['vin=1FT&year=2013', { urlVehicle: '{"vin":"1FT","year":"2013"}', extraParams: '{}' }],
    ['market=san_diego&market=seattle', { market: 'san_diego', urlVehicle: '{}' }],
  ])('stores what %s says', async (query, stored) => {
    expect(await open(`/promo?${query}`)).toBe(`/promo?${query}`);
    for (const [key, value] of Object.entries(stored)) expect(localStorage.getItem(key)).toBe(value);
  });

  // 7 has a page, 5 has none and is only stored, and `/promo` is left alone before anything is
  // stored.
  it.each([
    ['/?service=7&utm_source=g', '/services/oil-change?service=7', '7'],
    ['/book?service=5', '/book?service=5', '5'],
    ['/promo?service=7', '/promo?service=7', null],
  ])('leads from %s to %s', async (link, page, service) => {
    expect(await open(link)).toBe(page);
    expect(localStorage.getItem('service')).toBe(service);
  });

  it('does not lose what a link said when another guard redirects the visitor', async () => {
    // The second navigation, to `/book`, has no `vin`. Evaluating it would replace `urlVehicle`
    // with `{}`.
    expect(await open('/dealer?vin=1FT')).toBe('/book');
    expect(localStorage.getItem('urlVehicle')).toBe('{"vin":"1FT"}');
  });

  it('removes the e-mail address from the visible address, and reports no link token', async () => {
    // The guard redirects before it fills in anything, so `zip` reaches the record during the
    // second navigation.
    expect(await open('/promo?t=SECRET&email=lee+x@example.com&zip=98101')).toBe('/promo?t=SECRET&zip=98101');
    expect(localStorage.getItem('email')).toBe('lee+x@example.com');
    expect(JSON.stringify(pushLayer.mock.calls)).not.toContain('SECRET');
    expect(TestBed.inject(UserService).getCurrentUserData().zip).toBe('98101');
  });

  it('fills in only what a visitor has not entered', async () => {
    const userService = TestBed.inject(UserService);
    userService.updateUserData({ firstName: 'Lee' });
    await open('/promo?firstname=Sam&lastname=Ode');
    expect(userService.getCurrentUserData()).toEqual({ firstName: 'Lee', lastName: 'Ode' });
  });

  it('does not change the record of a signed-in user', async () => {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
    await open('/promo?zip=98101');
    expect(TestBed.inject(UserService).getCurrentUserData().zip).toBeUndefined();
    // Without prefilling, nothing takes `zip` out of the parameters, so it is left over here.
    expect(localStorage.getItem('extraParams')).toBe('{"zip":"98101"}');
  });
});
