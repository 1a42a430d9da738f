/*
 * Runs the interceptor inside a real `HttpClient` with Angular's testing backend and stubs for the
 * router and the session. `exchange` sends one request and answers it, then returns the request as
 * the backend got it and the events the caller saw. The stub of `freshAuthorization` only changes
 * a header that contains "aged".
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { AuthService } from '../core/session/auth.service';
import { authHeaderInterceptor } from './auth-header.interceptor';

describe('authHeaderInterceptor', () => {
  const navigateByUrl = vi.fn();

  beforeEach(() => {
    // The tests share this mock, so calls left from one case would count in the next.
    navigateByUrl.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([authHeaderInterceptor])),
        provideHttpClientTesting(),
        { provide: Router, useValue: { navigateByUrl } },
        {
          provide: AuthService,
          useValue: { freshAuthorization: async (old: string) => old.replace('aged', 'fresh') },
        },
      ],
    });
  });

  // The address belongs to the test page, not to `TestBed`, and would outlast the test.
  afterEach(() => history.replaceState(null, '', '/'));

  async function exchange(headers: Record<string, string>, reply: object, status = 200) {
    const events: unknown[] = [];
    TestBed.inject(HttpClient)
      .post('/path', {}, { headers, observe: 'events' })
      .subscribe({ next: (event) => events.push(event), error: () => undefined });
    // The token is awaited before the request goes out, so the first look may find none.
    const call = await vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne('/path'));
    call.flush(reply, { status, statusText: 'Status' });
    return { request: call.request, events };
  }

  it('sends the renewed token, and answers only the reply', async () => {
    const { request, events } = await exchange({ Authorization: 'Bearer aged' }, { responseCode: 100 });
    expect(request.headers.get('Authorization')).toBe('Bearer fresh');
    // Angular also emits an event when a request is sent. The list has one entry because `last()`
    // holds that event back.
    expect(events).toMatchObject([{ body: { responseCode: 100 } }]);
  });

  it('adds no credentials to a request without any', async () => {
    const { request } = await exchange({}, {});
    expect(request.headers.has('Authorization')).toBe(false);
  });

  // The columns after the name are the open page, the status and the expected number of
  // navigations.
  it.each([
    ['opens the maintenance page', '/quotes', 200, 1],
    ['stays on the maintenance page', '/site-maintenance', 200, 0],
    ['leaves a failure to the caller', '/quotes', 500, 0],
  ])('%s', async (_, page, status, times) => {
    history.replaceState(null, '', page);
    await exchange({}, { responseCode: 2000, maintenanceEnd: '2026-06-10 12:00:00' }, status);
    expect(navigateByUrl).toHaveBeenCalledTimes(times);
    if (times) {
      const state = { endDate: '2026-06-10 12:00:00' };
      expect(navigateByUrl).toHaveBeenCalledWith('/site-maintenance', { state });
    }
  });
});
