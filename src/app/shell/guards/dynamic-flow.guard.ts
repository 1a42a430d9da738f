import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { REFERRER_TYPE } from '../../core/constants/jobs';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { answerOf } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { isEmpty } from '../../core/utilities/emptiness';

/** Credits the visit to the landing page that it began on, and opens the booking flow that fits the visitor. */
export const dynamicFlowGuard: CanActivateFn = async (route, { url }) => {
  // Set by this guard's own redirects, so that the landing page is looked up only once for each arrival.
  if (route.queryParamMap.get('passThrough') === 'true') return true;

  const router = inject(Router);
  const userService = inject(UserService);
  const utilitiesService = inject(UtilitiesService);
  const campaignEventsService = inject(CampaignEventsService);
  const loggedIn = inject(AuthService).loggedIn();
  const page = route.paramMap.get('dynamicurl') ?? 'riviva';

  const reply = await answerOf(userService.getLandingPageDetail({ url: page }, 'dynamic-flow-guard'));
  if (!reply) return router.parseUrl('/');
  const { responseCode, landingPageDetail: detail } = reply;
  if (responseCode !== RESPONSE_CODE.SUCCESS || isEmpty(detail)) return router.parseUrl('/book');

  campaignEventsService.landingPage = true;
  campaignEventsService.landingPageDetail = detail;
  campaignEventsService.landingPageDetailId = detail.id;
  campaignEventsService.partnerId = detail.partnerId;
  utilitiesService.setLocal('referrerId', detail.id ?? null);
  utilitiesService.setLocal('referrerType', REFERRER_TYPE.LANDING_PAGE_DETAIL);

  if (page === 'dovuzi') return router.createUrlTree(['/book'], { queryParams: route.queryParams });
  if (page === 'riviva') return router.parseUrl('/book');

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
