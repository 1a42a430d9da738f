/*
 * Checks what followNavigations does with the scroll position and the return address, by sending a
 * real router through several addresses and looking at the effects.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { followNavigations } from './navigation-notes';

/**
 * The wildcard route shows this empty page for any address, so navigations succeed without the
 * client's own pages.
 */
@Component({ template: '' })
class PageComponent {}

describe('followNavigations', () => {
  const scrollTo = vi.fn();

  beforeEach(() => {
    window.scrollTo = scrollTo;
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', component: PageComponent }]),
        { provide: EventTrackingService, useValue: { refreshSessionKey: () => undefined } },
      ],
    });
    // The subscription to the router's events has to exist before the first navigation, and inject
    // needs this context.
    TestBed.runInInjectionContext(followNavigations);
  });

  it('scrolls to the top of a new page, but not for a step of the same page', async () => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/book#services');
    await router.navigateByUrl('/book');
    // The scrolling waits in a setTimeout, so it can come after navigateByUrl has resolved.
    await vi.waitFor(() => expect(scrollTo).toHaveBeenCalledOnce());
  });

  it('lets the login page return to the page that asked for an activation', async () => {
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/account');
    await router.navigateByUrl('/activateaccount');
    await router.navigateByUrl('/activateaccount', { onSameUrlNavigation: 'reload' });
    expect(TestBed.inject(UserService).redirectUrl).toBe('/account');
  });
});
