import { inject } from '@angular/core';
import { CanActivateFn, CanDeactivateFn, Router } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import type { BookingPage } from './booking-page';
import { BegunBooking } from '../stored/begun-booking';
import { JobRequestService } from '../cart/job-request.service';
import { RequestedVehicles } from '../requested-vehicles';
import { storeOrigin } from './prepopulate.guard';

/**
 * Opens the booking for signed-in customers. It leads visitors to their own booking, with the link's parameters, and
 * fleets to the page on which they choose a vehicle, unless the link or the cart already has one.
 */
export const loggedInBookingGuard: CanActivateFn = ({ queryParams }) => {
  const router = inject(Router);
  if (!inject(AuthService).loggedIn())
    return router.createUrlTree(['/book/newuser'], { queryParams: { ...queryParams, passThrough: true } });
  const { id: userId, fleet, vehicles } = inject(UserService).user();
  const cart = inject(JobRequestService);
  const isNamed = 'vehicleId' in queryParams || 'vin' in queryParams;
  const isBegun = isNotEmpty(cart.jobRequest().vehicle) || inject(BegunBooking).hasRecordFor(userId);
  if (!fleet || isNamed || isBegun) return true;

  const requests = inject(RequestedVehicles);
  const requested = vehicles?.find(({ id }) => id === requests.ids()[0]);
  if (!requested) return router.parseUrl('/book/fleet');
  requests.clear();
  cart.setVehicle(requested);
  return true;
};

/** Opens the booking for visitors. It leads signed-in customers to their own, below the same address or landing page. */
export const loggedOutBookingGuard: CanActivateFn = (route, state) => {
  if (!inject(AuthService).loggedIn()) return true;
  storeOrigin(route, state);
  const bookings = route.pathFromRoot.slice(0, -1).flatMap(({ url }) => url.map(({ path }) => path));
  return inject(Router).createUrlTree(['/', ...bookings], { queryParams: { passThrough: true } });
};

/**
 * Lets a booking through a landing page open only with the details of that page. If they are missing, it leads back to
 * the landing page, which loads them. A booking that continues after a reload or a sign-in has them already.
 */
export const landingPageGuard: CanActivateFn = ({ pathFromRoot, queryParams, data }) => {
  const { id } = inject(UserService).user();
  const isKnown = isNotEmpty(inject(CampaignEventsService).landingPageDetail);
  if (isKnown || inject(BegunBooking).hasRecordFor(id)) return true;
  const [area, page] = pathFromRoot.flatMap(({ url }) => url.map(({ path }) => path));
  const { passThrough: _, ...link } = queryParams;
  const router = inject(Router);
  if (area === 'p') return router.createUrlTree(['/p', page], { queryParams: link });
  return !data['needsLandingPage'] || router.parseUrl('/notfound');
};

/** Saves the last change of visitors who leave a booking to sign in: they come back to it afterwards. */
export const saveChangeGuard: CanDeactivateFn<{ readonly page: BookingPage }> = async (
  { page },
  _route,
  _state,
  { url },
) => {
  await page.saveBeforeSignIn(url);
  return true;
};
