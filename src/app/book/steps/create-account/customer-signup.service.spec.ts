/*
 * Tests the account step of a booking across its whole sequence: existence check, sign-up,
 * creation in the backend, sign-in and saving of preferences. The real AccountSetup and
 * BookingAnswers run on top of mocked outer services, so the tests also cover what is remembered
 * between two calls of createAccount. Several tests therefore make one call fail and look at which
 * requests the next one repeats.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { AuthService } from '../../../core/session/auth.service';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { NEW_ACCOUNT } from '../../../core/session/session';
import { AccountSetup } from '../../../core/user/account-setup';
import { UserService } from '../../../core/user/user.service';
import { CredentialStore } from '../../../platform/credentials/credential-store';
import { emptyJobRequest } from '../../cart/job-request-draft';
import { genericError } from '../booking-step';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { CustomerSignupService } from './customer-signup.service';
import { emptyContact } from './contact-details';

/**
 * The capital letter matters: the retry below uses the lower-case spelling and must still count as
 * the same address.
 */
const jo = { ...emptyContact, accountName: 'Jo Park', email: 'Jo@example.org' };

describe('CustomerSignupService', () => {
  const signUp = vi.fn();
  const checkAccountExists = vi.fn();
  const createUser = vi.fn();
  const login = vi.fn();
  const setCommunicationPreferences = vi.fn();
  const trackErrorEvent = vi.fn();
  let service: CustomerSignupService;
  // The user whom the session reports when no token is passed. A value other than 7 stands for
  // somebody else's session.
  let presentUser: number;

  beforeEach(() => {
    // Also drops answers queued with mockReturnValueOnce, so the defaults have to be set again
    // after it.
    vi.resetAllMocks();
    signUp.mockResolvedValue({ userConfirmed: true, userSub: 'sso-1' });
    checkAccountExists.mockReturnValue(of({ responseCode: 100, userExists: false }));
    createUser.mockReturnValue(of({ responseCode: 100, userId: 7 }));
    login.mockReturnValue(of({ signInUserSession: { idToken: { jwtToken: 'token' } } }));
    presentUser = 7;
    setCommunicationPreferences.mockReturnValue(of({ responseCode: 100 }));
    const userService = {
      checkAccountExists,
      createUser,
      login,
      user: () => ({ prospectId: 5, firstName: 'Jo', lastName: 'Park' }),
      setCommunicationPreferences,
    };
    // These ids, and the prospectId above, come back in the record that createUser is expected to
    // receive.
    const cart = { jobRequest: () => ({ ...emptyJobRequest, vehicle: { id: 2 }, location: { id: 3 } }) };
    TestBed.configureTestingModule({
      providers: [
        CustomerSignupService,
        AccountSetup,
        BookingAnswers,
        {
          provide: AuthService,
          useValue: {
            signUp,
            // The session counts as untouched throughout, so these tests get past that check to
            // the sign-in.
            watchSession: () => () => true,
            loggedIn: () => true,
            // With a token it names the new account's owner, without one the user of the present
            // session. The two differ only when a test changes presentUser.
            getUserIdFromToken: (token?: string) => (token ? 7 : presentUser),
          },
        },
        { provide: UserService, useValue: userService },
        { provide: EventTrackingService, useValue: { trackErrorEvent } },
        { provide: JobRequestService, useValue: cart },
      ],
    });
    service = TestBed.inject(CustomerSignupService);
  });

  // The last value is the number of createUser calls over both attempts. A failed sign-in needs
  // just one, since the account was made by then. After a lost answer, the code 204 on the retry
  // counts as success, because the first attempt may have created the account.
  it.each([
    ['the backend fails', () => createUser.mockReturnValueOnce(throwError(() => 'Server error')), 2],
    [
      "the backend's answer gets lost",
      () => createUser.mockReturnValueOnce(of({})).mockReturnValueOnce(of({ responseCode: 204 })),
      2,
    ],
    ['the sign-in fails', () => login.mockReturnValueOnce(throwError(() => 'Server error')), 1],
  ])('continues at the failed step when %s', async (_, fail, creations) => {
    fail();
    expect(await service.createAccount(jo)).toBe(genericError);
    // The password is generated, so the test can only learn it from the sign-up call.
    const [{ password }] = signUp.mock.calls[0];
    expect(TestBed.inject(CredentialStore).get(NEW_ACCOUNT)).not.toContain(password);
    expect(await service.createAccount({ ...jo, email: 'jo@example.org' })).toBeNull();

    // One sign-up for two attempts shows that the identity and its password were kept and used
    // again.
    expect(signUp).toHaveBeenCalledOnce();
    expect(createUser).toHaveBeenCalledTimes(creations);
    const account = { ssoId: 'sso-1', password, prospectId: 5, vehicleId: 2, locationId: 3 };
    expect(createUser).toHaveBeenLastCalledWith(expect.objectContaining(account));
    expect(login).toHaveBeenLastCalledWith({ username: 'jo@example.org', password });
    // The failed first attempt must not have got as far as the preferences.
    expect(setCommunicationPreferences).toHaveBeenCalledOnce();
  });

  it('saves nothing for somebody whom another tab has signed in since', async () => {
    // The new account and its token belong to user 7, so a session of user 8 must not receive the
    // preferences.
    presentUser = 8;
    expect(await service.createAccount(jo)).toBe(genericError);
    expect(setCommunicationPreferences).not.toHaveBeenCalled();
  });

  it('creates nothing while it is unknown whether the account exists', async () => {
    // A failed check is not taken as a free address.
    checkAccountExists.mockReturnValue(throwError(() => 'Server error'));
    expect(await service.createAccount(jo)).toBe(genericError);
    expect(signUp).not.toHaveBeenCalled();
  });

  it('starts again for another address', async () => {
    // Here no earlier creation was left in doubt, so 204 means that the account belongs to
    // somebody already. The other address then gets a sign-up of its own, which makes two.
    createUser.mockReturnValueOnce(of({ responseCode: 204 }));
    expect(await service.createAccount(jo)).toMatchObject({ header: 'Welcome back!' });
    expect(await service.createAccount({ ...jo, email: 'park@example.org' })).toBeNull();
    expect(signUp).toHaveBeenCalledTimes(2);
  });

  it("doesn't sign up an address that has an account already", async () => {
    checkAccountExists.mockReturnValue(of({ responseCode: 100, userExists: true }));
    expect((await service.createAccount(jo))?.message).toContain('already exists');
    expect(signUp).not.toHaveBeenCalled();
  });

  it('tells the customer to call if the address is not confirmed', async () => {
    // The sign-up itself succeeds here, but without a confirmed address the backend must not get a
    // customer.
    signUp.mockResolvedValue({ userConfirmed: false, userSub: 'sso-1' });
    expect((await service.createAccount(jo))?.message).toContain('Please call us');
    expect(createUser).not.toHaveBeenCalled();
  });

  it('records a refused sign-up without its password', async () => {
    signUp.mockRejectedValue({ message: 'Not this one' });
    expect(await service.createAccount(jo)).toEqual({ message: 'Not this one' });
    expect(trackErrorEvent).toHaveBeenCalledOnce();
    // Searching all arguments as one string finds the password at any depth.
    expect(JSON.stringify(trackErrorEvent.mock.calls)).not.toContain(signUp.mock.calls[0][0].password);
  });
});
