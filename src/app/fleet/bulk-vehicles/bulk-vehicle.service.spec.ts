import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleService } from './bulk-vehicle.service';
import { SocketReply, SocketService } from './socket.service';

describe('BulkVehicleService', () => {
  const lookupVehicles = vi.fn();
  const replies = new Subject<SocketReply>();
  const vehicles = Array.from({ length: 30 }, (_, index) => ({
    vin: `V${index}`,
    license: `P${index}`,
    state: 'WA',
  }));
  let service: BulkVehicleService;

  beforeEach(() => {
    lookupVehicles.mockReset();
    TestBed.configureTestingModule({
      providers: [
        BulkVehicleService,
        { provide: UserService, useValue: { lookupVehicles } },
        { provide: SocketService, useValue: { subscribe: () => replies } },
      ],
    });
    service = TestBed.inject(BulkVehicleService);
    const rows = vehicles.map((vehicle, index) => ({ row: index + 2, vehicle }));
    service.takeFile({ name: 'fleet.csv', vehicles: rows, unreadable: [] });
  });

  const lookUp = async () => {
    const lookup = service.lookUp();
    replies.next({ response: 'subscribed' });
    await lookup;
  };

  it('keeps the table open when vehicles turn out to be there already', async () => {
    const reply = new Subject<object>();
    lookupVehicles.mockReturnValue(reply);
    const lookup = lookUp();
    for (const vehicle of vehicles.slice(0, 25)) replies.next({ body: { vehicle, success: true } });
    expect(service.showTable()).toBe(true);
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    reply.next({ responseCode: 100, existingVehicles: vehicles.slice(0, 10) });
    await lookup;
    expect(service.counts()).toMatchObject({ new: 15, existing: 10 });
    expect(service.showTable()).toBe(true);
  });

  it('takes no notice of a reply once other vehicles have been entered', async () => {
    const reply = new Subject<object>();
    lookupVehicles.mockReturnValue(reply);
    const lookup = lookUp();
    await vi.waitFor(() => expect(lookupVehicles).toHaveBeenCalled());
    service.enter('V1');
    reply.next({ responseCode: 100, failedLookupVehicles: vehicles });
    await lookup;
    expect(service.answered()).toEqual([]);
  });

  it('looks a file up by plate after its VINs have found nothing', async () => {
    lookupVehicles.mockReturnValue(of({ responseCode: 100, failedLookupVehicles: vehicles }));
    await lookUp();
    expect(service.showTable()).toBe(true);
    service.changeType('License plate');
    expect(service.showTable()).toBe(false);
    await lookUp();
    const [{ vehicles: asked }] = lookupVehicles.mock.lastCall as [{ vehicles: readonly object[] }];
    expect(asked[0]).toEqual({ license: 'P0', state: 'WA' });
  });
});
