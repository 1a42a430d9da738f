import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { LandingPageDetails } from '../../book/landing-page-details.service';
import { AuthService } from '../../core/session/auth.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { withPatience } from '../../core/utilities/patience';

/** Credits the visit to the landing page that it began on, and opens the booking flow that fits the visitor. */
export const dynamicFlowGuard: CanActivateFn = async (route, { url }) => {
  // Set by this guard's own redirects, so that the landing page is looked up only once for each arrival.
  if (route.queryParamMap.get('passThrough') === 'true') return true;

  const router = inject(Router);
  const details = inject(LandingPageDetails);
  const loggedIn = inject(AuthService).loggedIn();
  const page = route.paramMap.get('dynamicurl') ?? 'riviva';

  const detail = await withPatience(details.load(page));
  if (page === 'riviva' || (detail && isEmpty(detail))) return router.parseUrl('/book');
  // Without the details the booking begins at once, and takes them when they come.
  if (page === 'dovuzi' || !detail)
    return router.createUrlTree(['/book'], { queryParams: route.queryParams });

  // Reads the address and not the route, since the booking's routes may be nested in another way.
  const asNewUser = router.parseUrl(url).root.children['primary']?.segments[2]?.path === 'newuser';
  if (asNewUser && !loggedIn) return true;
  const flow = bookingFlow(loggedIn, asNewUser, detail.singleService);
  return router.createUrlTree([`/p/${page}/${flow}`], {
    queryParams: { ...route.queryParams, passThrough: true },
  });
};

function bookingFlow(loggedIn: boolean, asNewUser: boolean, singleService = false): string {
  if (!loggedIn) return singleService ? 's/newuser' : 'newuser';
  return asNewUser && !singleService ? '' : 's';
}
