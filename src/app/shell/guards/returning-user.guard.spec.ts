/*
 * Opens the guarded address in a fresh router with a fixed clock and checks where the guard
 * redirects. The sign-in state, the request search and the error tracking are replaced by stubs,
 * so each test decides only what the search returns. Every arrival is the router's first
 * navigation, which means that the guard has no page to reload and answers with an address.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { of, throwError } from 'rxjs';
import { JOB_REQUEST_STATUS } from '../../core/constants/jobs';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { returningUserGuard } from './returning-user.guard';

const { CLAIMED, NEW, PENDING, PRICING } = JOB_REQUEST_STATUS;
/**
 * The two dates lie ten minutes apart on either side of midnight, which shows that the calendar
 * day counts and not the number of hours passed.
 */
const createDate = '2026-06-10 00:05:00';
const yesterday = '2026-06-09 23:55:00';

describe('returningUserGuard', () => {
  const findJobRequests = vi.fn();
  const trackErrorEvent = vi.fn();

  // The guard compares creation dates with today, so the clock is set to noon of the day used
  // above.
  beforeEach(() => vi.setSystemTime('2026-06-10T12:00'));
  afterEach(() => vi.useRealTimers());

  /** Opens the client with the link. Returns the address on which that ends. */
  async function arrive(loggedIn = true): Promise<string> {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'getmeouttahere', canActivate: [returningUserGuard], children: [] },
          { path: '**', children: [] },
        ]),
        { provide: AuthService, useValue: { loggedIn: () => loggedIn } },
        { provide: UserService, useValue: { findJobRequests } },
        { provide: EventTrackingService, useValue: { trackErrorEvent } },
      ],
    });
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/getmeouttahere');
    return router.url;
  }

  // A pending request without times is still being priced and leads to the quotes, while a single
  // time is enough for the appointments.
  it.each<[request: object, page: string]>([
    [{ status: PRICING, createDate }, '/quotes'],
    [{ status: PENDING, createDate, times: [] }, '/quotes'],
    [{ status: PENDING, createDate, times: [{}] }, '/appointments'],
    [{ status: NEW, createDate }, '/appointments'],
    [{ status: CLAIMED, createDate }, '/book'],
    [{ status: PRICING, createDate: yesterday }, '/book'],
  ])('leads from the newest request %j to %s', async (request, page) => {
    // The second request would lead to the appointments by itself. The rows that end at /book
    // therefore prove that only the first one is considered.
    findJobRequests.mockReturnValue(
      of({ responseCode: 100, jobRequests: [request, { status: NEW, createDate }] }),
    );
    expect(await arrive()).toBe(page);
  });

  it('opens the booking for a customer without a request, and when the backend does not answer', async () => {
    findJobRequests.mockReturnValue(of({ responseCode: 100, jobRequests: [] }));
    expect(await arrive()).toBe('/book');
    // An empty list is tracked as an error. This is checked before the second arrival, in which
    // the search itself fails.
    expect(trackErrorEvent).toHaveBeenCalledOnce();

    // The test module cannot be configured again once something has been injected from it, and the
    // second arrival needs a new router.
    TestBed.resetTestingModule();
    findJobRequests.mockReturnValue(throwError(() => 'no answer'));
    expect(await arrive()).toBe('/book');
  });

  it('opens the booking for a visitor who is not signed in', async () => {
    expect(await arrive(false)).toBe('/book');
  });
});
