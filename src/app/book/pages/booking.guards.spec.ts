/*
 * Checks where the guards of the booking routes lead, and what they leave behind in the cart, the
 * user data and the stored records. The tests run the real router with empty pages, so the address
 * after all redirects shows the guards' decision. Replies of the backend are replaced by spies,
 * and a shared mock says whether somebody is signed in. It has to be set before an address is
 * opened, since the guards read it during the navigation.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CanActivateFn, provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { AuthService } from '../../core/session/auth.service';
import { answered, refused } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { JobRequestService } from '../cart/job-request.service';
import { loggedInBookingGuard, loggedOutBookingGuard } from './booking.guards';
import { prepopulateGuard } from './prepopulate.guard';

@Component({ template: '' })
class PageComponent {}

/**
 * The order of the guards matters: if both want to redirect, Angular follows the one that stands
 * first.
 */
const page = (path: string, guard: CanActivateFn) => ({
  path,
  pathMatch: 'full' as const,
  component: PageComponent,
  canActivate: [guard, prepopulateGuard],
});

/**
 * The same three routes serve below /book and below /p/:dynamicurl, so a redirect has to keep the
 * part of the address before them.
 */
const bookings = [
  page('', loggedInBookingGuard),
  page('newuser', loggedOutBookingGuard),
  page('qm-user/:postalCode/:providerId/:selectedTime/:customerType', loggedOutBookingGuard),
];

describe('the guards of a booking', () => {
  const loggedIn = vi.fn<() => boolean>();
  let cart: JobRequestService;
  let userService: UserService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'book/fleet', component: PageComponent },
          { path: 'book', children: bookings },
          { path: 'p/:dynamicurl', children: bookings },
        ]),
      ],
    });
    vi.spyOn(TestBed.inject(AuthService), 'loggedIn').mockImplementation(loggedIn);
    cart = TestBed.inject(JobRequestService);
    userService = TestBed.inject(UserService);
    // The user has an id and a vehicle in the signed-out cases too. Only the mock of `loggedIn`
    // makes somebody a visitor here.
    userService.updateUserData({ id: 7, vehicles: [{ id: 3, vin: 'OWN' }] });
  });

  // A test can create only one harness, so later navigations within the same test go through the
  // router itself.
  async function open(address: string): Promise<string> {
    await RouterTestingHarness.create(address);
    return TestBed.inject(Router).url;
  }

  // A visitor's redirect keeps the parameters of the link, while a customer's keeps only
  // `passThrough`. All five segments of the qm-user address belong to one route, so dropping that
  // route leaves just /book.
  it.each([
    [false, '/book?vin=1FT', '/book/newuser?vin=1FT&passThrough=true'],
    [true, '/book/newuser?vin=1FT', '/book?passThrough=true'],
    [true, '/book/qm-user/98101/5/170000/zelk', '/book?passThrough=true'],
    [true, '/p/wardelle/newuser', '/p/wardelle?passThrough=true'],
  ])('lead a visitor or a customer (signed in: %s) from %s to %s', async (isSignedIn, from, to) => {
    loggedIn.mockReturnValue(isSignedIn);
    vi.spyOn(userService, 'lookupVehicle').mockReturnValue(refused('offline'));
    expect(await open(from)).toBe(to);
  });

  // Without a vehicle in the link, the cart or the requests, a fleet has to choose one first.
  // `vehicleId` in the link is enough to stay on /book.
  it.each([
    ['/book', '/book/fleet'],
    ['/book?vehicleId=3', '/book?vehicleId=3'],
  ])("lead a fleet's user from %s to %s", async (from, to) => {
    loggedIn.mockReturnValue(true);
    userService.updateUserData({ fleet: true });
    expect(await open(from)).toBe(to);
  });

  it('put the vehicle that a link names into the cart, and save a new one', async () => {
    loggedIn.mockReturnValue(true);
    await open('/book?vin=OWN&productId=5&productId=6');
    expect(cart.jobRequest().vehicle.id).toBe(3);
    expect(cart.preselectedProductIds).toEqual([5, 6]);

    vi.spyOn(userService, 'lookupVehicle').mockReturnValue(
      answered({ responseCode: 100, vehicle: { vin: 'NEW' } }),
    );
    vi.spyOn(userService, 'getVehicles').mockReturnValue(answered({ responseCode: 100, vehicles: [] }));
    const addVehicle = vi
      .spyOn(userService, 'addVehicle')
      .mockReturnValue(answered({ responseCode: 100, vehicle: { id: 4 }, vehicleId: 4 }));
    // Both links name the same new vehicle, and the first is also redirected to /book. Still, the
    // vehicle may be saved only once.
    await TestBed.inject(Router).navigateByUrl('/book/newuser?vin=NEW');
    await TestBed.inject(Router).navigateByUrl('/p/wardelle?vin=NEW');
    expect(addVehicle).toHaveBeenCalledExactlyOnceWith({ vin: 'NEW', userId: 7 }, 'prepopulate-guard');
    expect(cart.jobRequest().vehicle.id).toBe(4);
  });

  // The redirect drops `partnerId` and `productId` from the address, so they reach the booking
  // only through the user data and the cart.
  it("lead a signed-in customer from a partner's link to a booking with the same partner and product", async () => {
    loggedIn.mockReturnValue(true);
    await open('/book/newuser?partnerId=9&productId=5');
    expect(userService.getCurrentUserData().partnerId).toBe(9);
    expect(cart.preselectedProductIds).toEqual([5]);
  });

  it('store the time and the technician that a partner has offered', async () => {
    loggedIn.mockReturnValue(false);
    await open('/book/qm-user/98101/5/170000/zelk');
    // The parts of the address stay strings. The customer type goes into the user data instead of
    // this record.
    const hint = { postalCode: '98101', providerId: '5', selectedTime: '170000' };
    expect(TestBed.inject(UtilitiesService).getRecord('schedulerData')).toEqual(hint);
    expect(userService.getCurrentUserData().customerType).toBe('zelk');
  });
});
