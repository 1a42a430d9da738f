/*
 * Runs the real routes of the landing pages against a simulated backend and checks on which
 * address a visit ends. Each test may sign in a user first, then opens a link with a table of
 * replies and compares the final address. Some also check what the visit leaves behind: the
 * credited landing page, the stored referrer and the car in the cart.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { JobRequestService } from '../../book/cart/job-request.service';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { CampaignEventsService } from '../../core/tracking/campaign-events.service';
import { UserService } from '../../core/user/user.service';
import { dateFromTimestamp } from '../../core/utilities/dates';
import { landingPageRoutes, rivivaRoutes } from '../landing-page.routes';

/**
 * Maps the end of a request's address to the fields of its reply. Null makes the request fail like
 * a broken connection.
 */
type Replies = Readonly<Record<string, object | null>>;

/**
 * One day has 86,400,000 milliseconds. Four days make 345,600,000, which is below the five days
 * (432,000,000) that the guard counts as recent, and six days make 518,400,000, which is above.
 */
const daysAgo = (days: number) => dateFromTimestamp(Date.now() - days * 86_400_000);

describe('Landing pages', () => {
  // The catch-all route accepts every other target, such as /book or /quotes, so that a redirect
  // can finish without the real pages.
  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'riviva', children: rivivaRoutes },
          { path: 'p/:dynamicurl', children: landingPageRoutes },
          { path: '**', children: [] },
        ]),
      ],
    });
  });

  // Has to run before the link is opened, because the guards ask who is signed in. The garage
  // holds one car, whose VIN is the one that some of the links name.
  function signIn(): void {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));
    TestBed.inject(UserService).updateUserData({ id: 7, vehicles: [{ id: 1, vin: 'OWN' }] });
  }

  /** Opens the address while the backend gives these replies. Returns the address on which that ends. */
  async function open(address: string, replies: Replies): Promise<string> {
    const router = TestBed.inject(Router);
    const backend = TestBed.inject(HttpTestingController);
    let arrived = false;
    void router.navigateByUrl(address).then(() => (arrived = true));
    // Answers the requests that are pending at this moment. Matching takes them off the backend's
    // list, so a later attempt does not answer them twice.
    const answer = () => {
      // The reply is spread after the response code and can therefore replace the 100, as the
      // refused case does with 202.
      for (const [path, reply] of Object.entries(replies))
        for (const call of backend.match(({ url }) => url.endsWith(path)))
          if (reply) call.flush({ responseCode: 100, ...reply });
          else call.error(new ProgressEvent('error'));
      expect(arrived).toBe(true);
    };
    // Guards may send a request only after an earlier reply has come in, so one round is not
    // enough. The expectation inside fails until the navigation has ended, and that makes this
    // wait try again.
    await vi.waitFor(answer);
    return router.url;
  }

  // A visitor who is already on newuser stays there, so that address gets no passThrough. A
  // signed-in user on the same address loses newuser: with several services the flow is empty and
  // /p/oil remains, with a single one it becomes /p/oil/s.
  it.each<[address: string, signedIn: boolean, singleService: boolean, page: string]>([
    ['/p/oil', false, false, '/p/oil/newuser?passThrough=true'],
    ['/p/oil', false, true, '/p/oil/s/newuser?passThrough=true'],
    ['/p/oil/newuser', false, true, '/p/oil/newuser'],
    ['/p/oil', true, false, '/p/oil/s?passThrough=true'],
    ['/p/oil/newuser', true, false, '/p/oil?passThrough=true'],
    ['/p/oil/newuser', true, true, '/p/oil/s?passThrough=true'],
    ['/p/dovuzi?vin=X', false, false, '/book?vin=X'],
    ['/riviva', false, false, '/book'],
  ])(
    'lead from %s (signed in: %s, one service: %s) to %s',
    async (address, signedIn, singleService, page) => {
      if (signedIn) signIn();
      const landingPageDetail: LandingPageDetail = { id: 71, partnerId: 9, singleService };
      const replies = { '/job/findjobs': { jobs: [] }, '/job/findjobrequests': { jobRequests: [] } };

      expect(await open(address, { ...replies, '/user/getlandingpagedetail': { landingPageDetail } })).toBe(
        page,
      );

      // Holds for the rows that end at /book too: the landing page is credited even if its own
      // flow is skipped.
      expect(TestBed.inject(CampaignEventsService)).toMatchObject({ landingPageDetail, partnerId: 9 });
      expect(localStorage.getItem('referrerId')).toBe('71');
    },
  );

  // The empty object still becomes a successful reply, only without any details. The null row
  // fails before there is a reply at all.
  it.each<[outcome: string, reply: object | null, page: string]>([
    ['is unknown', {}, '/book'],
    ['is refused', { responseCode: 202 }, '/book'],
    ['cannot be asked for', null, '/book'],
  ])('that %s credit nobody', async (_, reply, page) => {
    expect(await open('/p/oil', { '/user/getlandingpagedetail': reply })).toBe(page);
    expect(localStorage.getItem('referrerId')).toBeNull();
  });

  describe("of the dealer's customers", () => {
    const landingPageDetail = { id: 71 };

    // A new request counts at any age, other requests and finished jobs only while they are
    // recent. The last row overrides the VIN, so its request is passed over as one for a different
    // car.
    it.each<[visit: string, request: object | null, job: object | null, page: string]>([
      ['a new request, however old', { status: 1, createDate: daysAgo(40) }, null, '/appointments'],
      ['a request of 4 days ago', { status: 5, createDate: daysAgo(4) }, null, '/quotes'],
      ['a request of 6 days ago', { status: 5, createDate: daysAgo(6) }, null, '/book'],
      ['an appointment', null, { status: 3 }, '/appointments'],
      ['a job just done', null, { status: 6, startDate: daysAgo(1) }, '/appointments'],
      ['a job long done', null, { status: 6, startDate: daysAgo(30) }, '/book'],
      ['a request for another car', { status: 1, vehicleVin: 'OTHER' }, null, '/book'],
    ])('lead with %s to the right page', async (_, request, job, page) => {
      signIn();
      // Without a request the list is empty, but without a job the search for jobs fails
      // altogether. The rows with only a request thus also show that one failed search does not
      // spoil the other.
      const ended = await open('/riviva?vin=OWN', {
        '/job/findjobrequests': { jobRequests: request ? [{ vehicleVin: 'OWN', ...request }] : [] },
        '/job/findjobs': job && { jobs: [{ vehicleVin: 'OWN', ...job }] },
        '/user/getlandingpagedetail': { landingPageDetail },
      });
      expect(ended).toBe(page);
      // The customer's own car is in the cart even when the visit ends on another page than the
      // booking, because the guard chooses the car before it looks for visits.
      expect(TestBed.inject(JobRequestService).jobRequest().vehicle.id).toBe(1);
    });

    it.each([
      ['of a customer into the garage and', true, '/user/addvehicle'],
      ['of a visitor into', false, '/user/newvehicle'],
    ])('put a car that is new to us %s the cart', async (_, signedIn, path) => {
      // Only the endpoint that suits the user gets a reply. Both searches for visits fail here,
      // which must not keep the car out of the cart.
      if (signedIn) signIn();
      await open('/riviva?vin=NEW', {
        '/user/lookupvehicle': { vehicle: { vin: 'NEW' } },
        '/user/getvehicles': { vehicles: [] },
        [path]: { vehicle: { id: 2, vin: 'NEW' } },
        '/job/findjobrequests': null,
        '/job/findjobs': null,
        '/user/getlandingpagedetail': { landingPageDetail },
      });
      expect(TestBed.inject(JobRequestService).jobRequest().vehicle).toMatchObject({ id: 2, vin: 'NEW' });
    });
  });
});
