/*
 * Plays both sources of results against the service: `lookupVehicles` stands for the backend's
 * reply and one shared `replies` subject for the websocket. Before each test a new service gets a
 * file of 30 vehicles. A look-up subscribes to the websocket first and asks the backend only after
 * the "subscribed" event, so the tests send that event, wait for the request if they time its
 * reply, and then choose which source answers first.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Subject } from 'rxjs';
import { Call } from '../../core/requests/call';
import { answered, refused } from '../../core/requests/call.testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleService } from './bulk-vehicle.service';
import { SocketReply, SocketService } from './socket.service';

describe('BulkVehicleService', () => {
  const lookupVehicles = vi.fn();
  const replies = new Subject<SocketReply>();
  // Each vehicle has a VIN and also a plate with its state, so the same file can be looked up in
  // both modes.
  const vehicles = Array.from({ length: 30 }, (_, index) => ({
    vin: `V${index}`,
    license: `P${index}`,
    state: 'WA',
  }));
  let service: BulkVehicleService;

  function start(): void {
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        { provide: UserService, useValue: { lookupVehicles } },
        { provide: SocketService, useValue: { subscribe: () => replies } },
      ],
    });
    // The login has to come before the service is created, since the service reads the user's id
    // then and restores only an upload stored under the same id.
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
    service = TestBed.inject(BulkVehicleService);
  }

  beforeEach(() => {
    lookupVehicles.mockReset();
    start();
    const rows = vehicles.map((vehicle, index) => ({ row: index + 2, vehicle }));
    service.useFile({ name: 'fleet.csv', vehicles: rows, unreadable: [] });
  });

  const lookUp = async () => {
    const lookup = service.lookUp();
    // `lookUp()` subscribes before its first await, so this event arrives. A subject keeps nothing
    // for later subscribers.
    replies.next({ response: 'subscribed' });
    await lookup;
  };

  it('keeps the table open when the reply says that the account already has some vehicles', async () => {
    const reply = new Subject<object>();
    lookupVehicles.mockReturnValue(new Call(() => reply));
    const lookup = lookUp();
    for (const vehicle of vehicles.slice(0, 25)) replies.next({ body: { vehicle, success: true } });
    expect(service.showTable()).toBe(true);
    // A new vehicle from the websocket can't be selected until a reply has compared it with the
    // account.
    expect(service.selected()).toEqual([]);
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    reply.next({ responseCode: 100, existingVehicles: vehicles.slice(0, 10) });
    await lookup;
    expect(service.counts()).toMatchObject({ new: 15, existing: 10 });
    // The 15 new and 10 existing vehicles are selected. The other 5 have no verdict, so the
    // look-up hasn't ended, and the table stays open because it was open before.
    expect(service.selected()).toHaveLength(25);
    expect(service.showTable()).toBe(true);
  });

  it('saves nothing after a failed look-up until the vehicles are looked up again', async () => {
    lookupVehicles.mockReturnValue(answered({ responseCode: 200 }));
    const lookup = lookUp();
    for (const vehicle of vehicles) replies.next({ body: { vehicle, success: true } });
    await lookup;
    expect(service.showTable()).toBe(true);
    expect(service.selected()).toEqual([]);
    lookupVehicles.mockReturnValue(answered({ responseCode: 100, existingVehicles: vehicles.slice(0, 10) }));
    // Unlike `lookUp()`, this keeps the verdicts. The websocket brings nothing this time: the
    // reply turns 10 of the 30 new vehicles into existing ones and confirms the other 20.
    const again = service.lookUpMissing();
    replies.next({ response: 'subscribed' });
    await again;
    expect(service.counts()).toMatchObject({ new: 20, existing: 10 });
    expect(service.selected()).toHaveLength(30);
  });

  it('goes on with a look-up whose reply is lost as long as the websocket brings results', async () => {
    lookupVehicles.mockReturnValue(refused('no answer'));
    const lookup = lookUp();
    const bring = (one: number) => replies.next({ body: { vehicle: vehicles[one], success: true } });
    // This result must come before the lost reply is handled. With no answered row, the look-up
    // would end with an error.
    bring(0);
    await lookup;
    bring(1);
    expect(service.error()).toBeNull();
    expect(service.counts().new).toBe(2);
  });

  it('ignores a reply once other vehicles have been entered', async () => {
    const reply = new Subject<object>();
    lookupVehicles.mockReturnValue(new Call(() => reply));
    const lookup = lookUp();
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    // Ends the look-up, so its identifier no longer matches when the reply comes. That reply
    // includes V1 as well, the vehicle just entered.
    service.enter('V1');
    reply.next({ responseCode: 100, failedLookupVehicles: vehicles });
    await lookup;
    expect(service.answered()).toEqual([]);
  });

  it('looks up the vehicles of a file by their plates after their VINs were not found', async () => {
    lookupVehicles.mockReturnValue(answered({ responseCode: 100, failedLookupVehicles: vehicles }));
    await lookUp();
    expect(service.showTable()).toBe(true);
    service.changeType('License plate');
    expect(service.showTable()).toBe(false);
    await lookUp();
    const [{ vehicles: asked }] = lookupVehicles.mock.lastCall as [{ vehicles: readonly object[] }];
    expect(asked[0]).toEqual({ license: 'P0', state: 'WA' });
  });

  // Only the reply would have said which vehicles the account has, so all of them are looked up again.
  it.each([
    ['with the results', () => undefined],
    ['without the results if there is no room for them', refuseOnce],
  ])('continues the look-up after a reload %s', async (_, limitRoom) => {
    lookupVehicles.mockReturnValue(new Call(() => NEVER));
    void lookUp();
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    for (const vehicle of vehicles.slice(0, 25)) replies.next({ body: { vehicle, success: true } });
    // The user has chosen another year, and no model yet.
    const edits = { year: 2001, model: undefined };
    service.edit(service.rows()[0], edits);
    // The service stores the upload only when the page becomes hidden.
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    limitRoom();
    document.dispatchEvent(new Event('visibilitychange'));
    vi.restoreAllMocks();

    lookupVehicles.mockReset().mockReturnValue(new Call(() => NEVER));
    // The new service restores the upload in its constructor, so the navigation has to look like a
    // reload while `start()` runs.
    vi.stubGlobal('performance', { ...performance, getEntriesByType: () => [{ type: 'reload' }] });
    start();
    vi.unstubAllGlobals();
    replies.next({ response: 'subscribed' });
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    const [{ vehicles: asked }] = lookupVehicles.mock.lastCall as [{ vehicles: readonly object[] }];
    expect(asked).toHaveLength(30);
    // Open even if the results were left out, because the stored upload says that the table was
    // open and the look-up therefore counts as a repeated one.
    expect(service.showTable()).toBe(true);
    // The strict comparison also tells a model that was set to undefined from one that was never
    // edited.
    expect(service.rows()[0].edits).toStrictEqual(edits);
  });
});

/**
 * Only the first attempt to store fails. The second, without the results, reaches the real
 * storage.
 */
const refuseOnce = () =>
  vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(() => {
    throw new Error('There is no room.');
  });
