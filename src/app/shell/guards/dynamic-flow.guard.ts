import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { LandingPageDetails } from '../../book/pages/landing-page-details.service';
import { AuthService } from '../../core/session/auth.service';
import { isEmpty } from '../../core/utilities/emptiness';
import { withPatience } from '../../platform/patience';

/** Credits a booking to the landing page that the visitor came through, and opens the booking flow that fits. */
export const dynamicFlowGuard: CanActivateFn = async (route, { url }) => {
  // This guard's own redirects set it, so that the landing page is looked up only once for each arrival.
  if (route.queryParamMap.get('passThrough') === 'true') return true;

  const router = inject(Router);
  const details = inject(LandingPageDetails);
  const loggedIn = inject(AuthService).loggedIn();
  const page = route.paramMap.get('dynamicurl') ?? 'riviva';

  const detail = await withPatience(details.load(page));
  if (page === 'riviva' || (detail && isEmpty(detail))) return router.parseUrl('/book');
  // Without the details, the booking begins at once. It uses them when they arrive.
  if (page === 'dovuzi' || !detail)
    return router.createUrlTree(['/book'], { queryParams: route.queryParams });

  // Reads the address and not the route, because the booking's routes may be nested in another way.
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
