/*
 * Tests how the fleet's lists are filled, kept and cleared as replies arrive, fail or come too
 * late. Most tests start a load without awaiting it, answer the waiting request by hand, and only
 * then await the result, which lets them act between question and answer. The signed-in user is 12
 * throughout, unless a test signs somebody else in or out.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ORGANIZATION_TYPES } from '../core/constants/users';
import type { UserData } from '../core/records/user-data';
import { AuthService } from '../core/session/auth.service';
import { tokenOf } from '../core/session/session.testing';
import { UserService } from '../core/user/user.service';
import { FleetService } from './fleet.service';

/**
 * Has no master above it, so requests for employees must carry its own id, 12. An employee such as
 * 21 must send its `masterUserId` instead, which is 12 as well.
 */
const master: UserData = { id: 12, master: true, masterUserId: 0 };
const minions = [{ id: 21, vehicles: [{ id: 3 }] }, { id: 22 }];
const scope = { organizationId: 5, regionId: 0, hubId: 0 };

describe('FleetService', () => {
  let fleetService: FleetService;
  let backend: HttpTestingController;

  beforeEach(() => {
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
    fleetService = TestBed.inject(FleetService);
    backend = TestBed.inject(HttpTestingController);
  });

  // Fails unless exactly one such request is waiting, and takes it out of the queue, so that the
  // same path can be asked for again later in a test.
  const asked = (path: string) => backend.expectOne((request) => request.url.endsWith(path));

  /** The client also asks for the record when it starts. */
  const answerUser = (user: UserData) => {
    // `match` accepts any number of requests, including none, where `expectOne` would fail on a
    // second one.
    for (const call of backend.match(({ url }) => url.endsWith('/user/getuser')))
      call.flush({ responseCode: 100, user });
  };

  // Code 101 comes with records, yet for employees only 100 counts as success, so the list stays
  // null. An empty list with code 100 is a success and is replaced by the user alone.
  it.each([
    ['the employees', master, { responseCode: 100, minions }, true, minions],
    ["an employee's colleagues", { id: 21, masterUserId: 12 }, { responseCode: 100, minions }, true, minions],
    ['a user without employees alone', master, { responseCode: 100, minions: [] }, true, [master]],
    ['nobody after half an answer', master, { responseCode: 101, minions }, false, null],
    ['nobody after a refusal', master, { responseCode: 201 }, false, null],
  ])('shows %s', async (_, user, reply, isLoaded, shown) => {
    const loaded = fleetService.getEmployees(user);
    const call = asked('/user/getminions');
    expect(call.request.body).toEqual({ masterUserId: 12 });
    call.flush(reply);
    expect(await loaded).toBe(isLoaded);
    expect(fleetService.employees()).toEqual(shown);
  });

  it('shows no vehicles if they can not be loaded, and keeps the former ones if there are some', async () => {
    // After a first failure the list is empty and not null, because null would mean that the page
    // is still waiting for it.
    const missing = fleetService.getVehicles(scope);
    asked('/user/getvehicles').flush('', { status: 500, statusText: 'Broken' });
    expect(await missing).toBe(false);
    expect(fleetService.vehicles()).toEqual([]);

    // Unlike for employees, code 101 is good enough for vehicles, and its records are shown.
    const loaded = fleetService.getVehicles(scope);
    asked('/user/getvehicles').flush({ responseCode: 101, vehicles: [{ id: 3 }] });
    expect(await loaded).toBe(true);

    // This time the list already has a vehicle, so the failure is reported by the result alone and
    // vehicle 3 stays.
    const failed = fleetService.getVehicles(scope);
    asked('/user/getvehicles').flush('', { status: 500, statusText: 'Broken' });
    expect(await failed).toBe(false);
    expect(fleetService.vehicles()).toEqual([{ id: 3 }]);
  });

  it("loads until an organisation's vehicles are there, which replace those of its employees", async () => {
    TestBed.inject(UserService).updateUserData({
      ...master,
      orgType: ORGANIZATION_TYPES.FLEET,
      organizationId: 5,
    });
    const loaded = fleetService.load();
    asked('/user/getminions').flush({ responseCode: 100, minions });
    // The flushed reply passes through several promises before it reaches the list, hence the
    // wait.
    await vi.waitFor(() => expect(fleetService.employees()).toEqual(minions));
    // The employees are there, but the vehicles are still null and this organisation has its own,
    // so loading goes on. The empty list that follows is enough to end it.
    expect(fleetService.isLoading()).toBe(true);
    asked('/user/getvehicles').flush({ responseCode: 100, vehicles: [] });
    answerUser(master);
    await loaded;
    expect(fleetService.isLoading()).toBe(false);
  });

  it("shows an employee's own vehicles at once, and then as others have changed them since", async () => {
    // This user is no master and has no role that shows employees, so `load` lists only the user.
    const employee = { id: 21, masterUserId: 12, vehicles: [{ id: 3, label: 'Old' }] };
    TestBed.inject(UserService).updateUserData(employee);
    const loaded = fleetService.load();
    // Checked before any reply, since the record from the sign-in is put in the list at once.
    expect(fleetService.employees()).toMatchObject([employee]);
    const now = { ...employee, vehicles: [{ id: 3, label: 'North' }] };
    answerUser(now);
    await loaded;
    expect(fleetService.employees()).toMatchObject([now]);
  });

  it('shows what was saved after it had asked, and the answer for the rest', async () => {
    const loaded = fleetService.getEmployees(master);
    const call = asked('/user/getminions');
    // Saved while the request is under way, so the reply is older than this change. Vehicle 3 must
    // keep the label North, and vehicle 4, which was not saved, comes from the reply.
    fleetService.showVehicles([{ id: 3, label: 'North', mileage: 900 }]);
    call.flush({ responseCode: 100, minions: [{ id: 21, vehicles: [{ id: 3, label: 'Old' }, { id: 4 }] }] });
    await loaded;
    const [employee] = fleetService.employees() ?? [];
    expect(employee.vehicles).toMatchObject([{ id: 3, label: 'North', mileage: 900 }, { id: 4 }]);
  });

  it.each([
    ['the page was left', () => fleetService.clear()],
    ['somebody else has signed in', () => TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 13 }))],
  ])('shows no employees that arrive once %s', async (_, leave) => {
    // The request goes out first and the page or user changes before the reply. A reply that
    // filled the cleared list would show one user's employees to the next.
    const loaded = fleetService.getEmployees(master);
    const call = asked('/user/getminions');
    leave();
    call.flush({ responseCode: 100, minions });
    await loaded;
    expect(fleetService.employees()).toBeNull();
  });

  it('loads nothing when a change is answered after its user has signed out', async () => {
    TestBed.inject(UserService).updateUserData(master);
    // Takes the earlier requests for the user's record out of the queue, so that the last check
    // can only find one that `refresh` has sent.
    answerUser(master);
    void TestBed.inject(AuthService).logout();
    // The sign-out has cleared the lists, so `refresh` takes its other path and asks only for the
    // user's record, which must not be sent without a user.
    void fleetService.refresh();
    backend.expectNone(({ url }) => url.endsWith('/user/getuser'));
  });
});
