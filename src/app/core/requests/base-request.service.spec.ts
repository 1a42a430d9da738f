import { HttpTestingController } from '@angular/common/http/testing';
import { Service } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { USER_EVENT_TYPE } from '../constants/user-event-type';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { BaseRequestService } from './base-request.service';

@Service()
class AnyRequests extends BaseRequestService {}

describe('BaseRequestService', () => {
  const tracking = { trackSuccessEvent: vi.fn(), trackErrorEvent: vi.fn() };
  const body = { zip: '98101' };
  let requests: AnyRequests;
  let backend: HttpTestingController;

  beforeEach(async () => {
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: EventTrackingService, useValue: tracking },
      ],
    });
    requests = TestBed.inject(AnyRequests);
    backend = TestBed.inject(HttpTestingController);
    await TestBed.inject(Router).navigateByUrl('/appointments?page=2');
  });

  function ask(eventType: typeof USER_EVENT_TYPE.LOOKUP_ZIP | null = USER_EVENT_TYPE.LOOKUP_ZIP) {
    const outcome = { reply: vi.fn(), failure: vi.fn() };
    requests
      .request('/user/lookup', body, 'zip-page', eventType, true)
      .subscribe({ next: outcome.reply, error: outcome.failure });
    const call = backend.expectOne((request) => request.url.endsWith('/user/lookup'));
    return { ...outcome, call };
  }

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
      USER_EVENT_TYPE.LOOKUP_ZIP,
      '/user/lookup',
      body,
      responseCode,
    );
  });

  it('takes an empty reply for a refusal that says nothing', () => {
    const asked = ask();
    asked.call.flush(null);
    expect(asked.failure).toHaveBeenCalledExactlyOnceWith({});
  });

  it.each([
    [401, '/login'],
    [403, '/login'],
    [420, '/activateaccount'],
    [500, '/appointments?page=2'],
  ])('leads from HTTP %i to %s and remembers the way back', async (status, page) => {
    const asked = ask();
    asked.call.flush('', { status, statusText: 'Failed' });
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(page));
    expect(requests.redirectUrl).toBe('/appointments');
    expect(asked.failure).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(String(status)));
  });

  it('has a text for every failure', () => {
    const texts: unknown[] = [];
    for (const failure of [{ message: 'No network' }, { status: 500, statusText: 'Broken' }, {}, 'a text'])
      requests.handleError(failure).subscribe({ error: (text) => texts.push(text) });
    expect(texts).toEqual(['No network', '500 - Broken', 'Server error', 'Server error']);
  });
});
