/*
 * Checks which answer PasswordLink gives for each reply of the backend, and who is signed in
 * afterwards. It is created in a child injector that plays the page, so a test can destroy the
 * page while the session and the HTTP mock stay.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { PasswordLink } from './password-link';

describe('PasswordLink', () => {
  let page: EnvironmentInjector;
  let backend: HttpTestingController;

  beforeEach(() => {
    backend = TestBed.inject(HttpTestingController);
    // Has the shape of what the route's resolver provides: an OpenedLink under the key "link".
    const route = { snapshot: { data: { link: { id: 'id', token: 'link' } } } };
    page = createEnvironmentInjector(
      [PasswordLink, { provide: ActivatedRoute, useValue: route }],
      TestBed.inject(EnvironmentInjector),
    );
  });

  // Fails unless exactly one matching request is pending, so it has to be called after open().
  const check = () => backend.expectOne((request) => request.url.endsWith('/user/login'));

  it.each([
    [{ responseCode: 100, token: tokenOf({ userid: 7 }) }, 'replaced'],
    [{ responseCode: 202 }, 'expired'],
    [{ responseCode: 203 }, 'expired'],
    [{ responseCode: 200 }, 'failed'],
  ])('understands the reply %o as "%s"', async (reply, answer) => {
    const opened = page.get(PasswordLink).open();
    check().flush(reply);
    expect(await opened).toBe(answer);
    expect(TestBed.inject(AuthService).loggedIn()).toBe(answer === 'replaced');
  });

  it('does not sign in a user who has left the page', async () => {
    const opened = page.get(PasswordLink).open();
    page.destroy();
    // Leaving the page cancels the request itself, so no late reply can arrive.
    expect(check().cancelled).toBe(true);
    expect(await opened).toBe('failed');
  });

  it('does not sign in its user when a newer link has signed in somebody else', async () => {
    const opened = page.get(PasswordLink).open();
    const newer = tokenOf({ userid: 8 });
    // User 8 signs in between the request and its reply for user 7, and has to remain.
    TestBed.inject(AuthService).updateLogin(newer);
    check().flush({ responseCode: 100, token: tokenOf({ userid: 7 }) });
    await opened;
    expect(TestBed.inject(AuthService).getUserIdFromToken()).toBe(8);
  });
});
