/*
 * Checks how `BaseRequestService` judges replies, records them, and leads to other pages after
 * HTTP failures. A test sends a request through the real service, answers it by hand through
 * `HttpTestingController`, and then looks at what the subscriber, the event tracking and the
 * router received. The tracking is replaced by spies that all tests share, so they are cleared
 * before each test.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { Service } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { BaseRequestService } from './base-request.service';
import { countedAsDone } from './reply-of';

/**
 * The base class is abstract, so the tests need a subclass. It adds nothing, which leaves only the
 * behaviour that services inherit.
 */
@Service()
class AnyRequests extends BaseRequestService {}

describe('BaseRequestService', () => {
  const tracking = { trackSuccessEvent: vi.fn(), trackErrorEvent: vi.fn() };
  const body = { zip: '98101' };
  let requests: AnyRequests;
  let backend: HttpTestingController;

  beforeEach(async () => {
    vi.clearAllMocks();
    // The wildcard route accepts any address, so the tests can follow redirects without the app's
    // real pages.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: EventTrackingService, useValue: tracking },
      ],
    });
    requests = TestBed.inject(AnyRequests);
    backend = TestBed.inject(HttpTestingController);
    // The query is there on purpose: the way back after a sign-in has to be the path without it.
    await TestBed.inject(Router).navigateByUrl('/appointments?page=2');
  });

  // Sends one request and returns its spies with the open call, which the test still has to
  // answer. With `ofClient` the request carries the client's credentials and is not bound to a
  // user's session.
  function ask(ofClient = true) {
    const outcome = { reply: vi.fn(), failure: vi.fn() };
    requests
      .request('/user/lookup', body, 'zip-page', USER_EVENT_TYPE.LOOKUP_ZIP, ofClient)
      .subscribe({ next: outcome.reply, error: outcome.failure });
    const call = backend.expectOne((request) => request.url.endsWith('/user/lookup'));
    return { ...outcome, call };
  }

  // The code is compared strictly, so the text "100" is a failure. A refused reply reaches the
  // error handler as it came, not wrapped in a `RequestFailure`.
  it.each([
    [100, 'reply', 'trackSuccessEvent', 'success'],
    [101, 'reply', 'trackSuccessEvent', 'partial success'],
    [305, 'failure', 'trackErrorEvent', 'error'],
    ['100', 'failure', 'trackErrorEvent', 'error'],
  ] as const)('judges a reply of %j as %s', (responseCode, outcome, event, label) => {
    const asked = ask();
    asked.call.flush({ responseCode });
    expect(asked[outcome]).toHaveBeenCalledExactlyOnceWith({ responseCode });
    expect(tracking[event]).toHaveBeenCalledExactlyOnceWith(
      'zip-page',
      label,
      { path: '/user/lookup', eventType: USER_EVENT_TYPE.LOOKUP_ZIP },
      body,
      responseCode,
    );
  });

  // The missing body becomes an empty object before it is judged, so neither the judging nor the
  // caller has to deal with null.
  it('treats an empty reply as a refusal without a code', () => {
    const asked = ask();
    asked.call.flush(null);
    expect(asked.failure).toHaveBeenCalledExactlyOnceWith({});
  });

  // Only a redirect to the login page stores a way back. After 420 and 500 it stays empty, and
  // after 500 the user also stays on the page, with its query.
  it.each([
    [401, '/login', '/appointments'],
    [403, '/login', '/appointments'],
    [420, '/activateaccount', ''],
    [500, '/appointments?page=2', ''],
  ])('HTTP %i leads to %s, and a sign-in there leads back to "%s"', async (status, page, wayBack) => {
    const asked = ask();
    asked.call.flush('', { status, statusText: 'Failed' });
    // The router changes pages asynchronously, so the address is polled until it fits.
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(page));
    expect(requests.redirectUrl).toBe(wayBack);
    expect(asked.failure).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ httpStatus: status }));
  });

  // User 8 signs in while the request of user 7 is open. Its answer must reach nobody: it would
  // show or record one user's data in the session of another.
  it.each([
    ['reply', 200],
    ['failure', 401],
  ])('ignores a %s that arrives after its session has ended', async (_, status) => {
    const authService = TestBed.inject(AuthService);
    authService.updateLogin(tokenOf({ userid: 7 }));
    // Only requests with a user's credentials are bound to the session, so this one must not use
    // the client's.
    const asked = ask(false);
    authService.updateLogin(tokenOf({ userid: 8 }));
    asked.call.flush({ responseCode: 100 }, { status, statusText: 'Status' });

    await TestBed.inject(Router).navigateByUrl('/quotes');
    expect(TestBed.inject(Router).url).toBe('/quotes');
    for (const heard of [asked.reply, asked.failure, tracking.trackSuccessEvent, tracking.trackErrorEvent])
      expect(heard).not.toHaveBeenCalled();
  });

  // The limit is handed to `HttpClient` as the `timeout` of the request, so it can be read there
  // without waiting. `map` returns a call that still accepts a limit and passes it on: 30 seconds
  // if none is named, otherwise the 120 of the caller.
  it('gives up after 30 seconds, or after the limit that a caller names', () => {
    const call = requests.request('/job/addjobrequest', {}, '').map(countedAsDone);
    const limits = [call, call.within(120_000)].map((request) => {
      const sent = request.subscribe();
      const { timeout } = backend.expectOne(({ url }) => url.endsWith('/job/addjobrequest')).request;
      // Nobody answers these requests, so the subscription is ended here.
      sent.unsubscribe();
      return timeout;
    });
    expect(limits).toEqual([30_000, 120_000]);
  });

  // A message of the failure is used as it is, and a status is joined with its text. An empty
  // object and a bare string have neither, so they get the general text.
  it('has a text for every failure', () => {
    const texts: unknown[] = [];
    for (const failure of [{ message: 'No network' }, { status: 500, statusText: 'Broken' }, {}, 'a text'])
      requests.handleError(failure).subscribe({ error: ({ message }: Error) => texts.push(message) });
    expect(texts).toEqual(['No network', '500 - Broken', 'Server error', 'Server error']);
  });
});
