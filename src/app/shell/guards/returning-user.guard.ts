import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { JobRequest } from '../../core/records/job';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { dateFromString } from '../../core/utilities/dates';

const COMPONENT = 'ReturningUserGuard';

/** Opens the page of the request that a customer sent today. All others get the start of booking. */
export const returningUserGuard: CanActivateFn = async () => {
  const router = inject(Router);
  const eventTrackingService = inject(EventTrackingService);
  const userService = inject(UserService);
  const startOfBooking = router.parseUrl('/book');
  // Null if the client was opened with this link: then there is no page yet that could be reloaded.
  const currentPage = router.lastSuccessfulNavigation() && router.url.split('#')[0];
  if (!inject(AuthService).loggedIn()) return currentPage === null ? startOfBooking : reload();

  const reply = await answerOf(userService.findJobRequests({}, COMPONENT));
  if (!reply) return startOfBooking;
  const { responseCode, jobRequests = [] } = reply;
  const [newest] = jobRequests;
  if (responseCode === RESPONSE_CODE.SUCCESS && newest) {
    const page = pageOf(newest);
    if (page) return router.parseUrl(page);
  } else {
    const { findJobRequests } = userService;
    eventTrackingService.trackErrorEvent(COMPONENT, 'error', findJobRequests, {}, responseCode);
  }
  return currentPage === '/book/newuser' ? reload() : startOfBooking;
};

/** Returns the page that shows a request of today. */
function pageOf({ status, createDate = '', times }: JobRequest): string | null {
  const { NEW, PENDING, PENDING_PARTNER, PRICING } = JOB_REQUEST_STATUS;
  if (dateFromString(createDate).toDateString() !== new Date().toDateString()) return null;
  const isBeingPriced =
    status === PRICING || status === PENDING_PARTNER || (status === PENDING && !times?.length);
  if (isBeingPriced) return '/quotes';
  return status === NEW || status === PENDING ? '/appointments' : null;
}

/** Reloads the present page, so that the booking starts from the beginning. */
function reload(): false {
  location.reload();
  return false;
}
