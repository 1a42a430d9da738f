/*
 * Checks that an account which is created too late doesn't take over the session. Each case
 * interrupts `send` while `/createuser` is pending, then answers with a token for user 9. The
 * session must stay as the interruption left it: nobody, or user 8.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { EstimateService } from './estimate.service';

it.each([
  ['has closed the form', () => TestBed.inject(EstimateService).leave(), null],
  ['has signed in', () => TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 8 })), 8],
])('opens no new account for a visitor who %s in the meantime', async (_, goOn, userId) => {
  const recipient = { email: 'olive@example.org', name: 'Olive Park', phone: null };
  void TestBed.inject(EstimateService).send(recipient, {});
  const account = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/createuser'));
  goOn();
  account.flush({ responseCode: 100, token: tokenOf({ userid: 9 }) });
  // Lets the promises that wait for the reply finish first.
  await new Promise((resolve) => setTimeout(resolve));
  expect(TestBed.inject(AuthService).getUserIdFromToken()).toBe(userId);
});
