import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { isNotEmpty } from '../../core/utilities/emptiness';

/** The booking of signed-in customers. Everybody else gets the one for visitors, with what the link says. */
export const loggedInBookingGuard: CanActivateFn = ({ queryParams }) => {
  if (inject(AuthService).loggedIn()) return true;
  return inject(Router).createUrlTree(['/book/newuser'], {
    queryParams: { ...queryParams, passThrough: true },
  });
};

/** The bookings of visitors. Customers get their own below the same address, which may be a landing page's. */
export const loggedOutBookingGuard: CanActivateFn = ({ pathFromRoot }) => {
  if (!inject(AuthService).loggedIn()) return true;
  const bookings = pathFromRoot.slice(0, -1).flatMap(({ url }) => url.map(({ path }) => path));
  return inject(Router).createUrlTree(['/', ...bookings], { queryParams: { passThrough: true } });
};

/** Books a landing page's service, so it needs to know the landing page: without one it is looked up again. */
export const landingPageGuard: CanActivateFn = ({ pathFromRoot, queryParams }) => {
  if (isNotEmpty(inject(CampaignEventsService).landingPageDetail)) return true;
  const [area, page] = pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  const { passThrough: _, ...link } = queryParams;
  const router = inject(Router);
  return area === 'p'
    ? router.createUrlTree(['/p', page], { queryParams: link })
    : router.parseUrl('/notfound');
};
