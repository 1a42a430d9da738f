/*
 * Drives the fleet form through its page with stubbed requests: type a plate, look it up, correct
 * the plate, look it up again, then save twice. The first transfer is refused and the second
 * succeeds. The counted calls then show that the second save went on from the vehicle already
 * added.
 */
import { TestBed } from '@angular/core/testing';
import { answered, refused } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { FleetAddVehicleComponent } from './fleet-add-vehicle.component';

const done = { responseCode: 100 };
const camry = { year: 2015, makeId: 2, make: 'Toyota', modelId: 21, model: 'Camry' };

it('adds the vehicle that was looked up, and after a failed transfer repeats only the transfer', async () => {
  const users = TestBed.inject(UserService);
  // The user has to be set before the component is created, because the component reads it once at
  // that moment. Without `master`, it would offer no employees and send no transfer.
  users.updateUserData({ id: 1, master: true, state: 'WA' });
  vi.spyOn(users, 'getVehicleMakes').mockReturnValue(answered({ ...done, makes: [] }));
  vi.spyOn(users, 'getVehicleModels').mockReturnValue(answered({ ...done, models: [] }));
  vi.spyOn(users, 'getVehicles').mockReturnValue(answered({ ...done, vehicles: [] }));
  vi.spyOn(users, 'lookupVehicle').mockReturnValue(answered({ ...done, vehicle: camry }));
  const add = vi
    .spyOn(users, 'addVehicle')
    .mockReturnValue(answered({ ...done, vehicle: camry, vehicleId: 9 }));
  // The first call gets the refusal, and later calls get the success.
  const transfer = vi
    .spyOn(users, 'transferVehicle')
    .mockReturnValueOnce(refused({ responseCode: 300 }))
    .mockReturnValue(answered(done));

  const fixture = TestBed.createComponent(FleetAddVehicleComponent);
  // The test chooses nobody, so the transfer goes to the preselected first employee, 7.
  fixture.componentRef.setInput('minions', [{ id: 7, firstName: 'Dev', lastName: 'Anand' }]);
  fixture.autoDetectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const enter = async (plate: string) => {
    const field = page.querySelector('input');
    if (!field) throw new Error('There is no field for the plate.');
    field.value = plate;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    // For the second plate, this shows that typing has dropped the result of the first look-up.
    expect(fixture.componentInstance.isReady()).toBe(false);
  };
  const lookUp = async () => {
    page.querySelector<HTMLElement>('app-license-lookup button')?.click();
    await vi.waitFor(() => expect(fixture.componentInstance.isReady()).toBe(true));
  };
  await enter('abc1243');
  await lookUp();
  await enter('abc1234');
  await lookUp();

  expect(await fixture.componentInstance.save()).toBe(false);
  await fixture.whenStable();
  expect(page.querySelector('[role=alert]')?.textContent).toContain('trouble assigning it to Dev Anand');
  expect(await fixture.componentInstance.save()).toBe(true);
  expect(add).toHaveBeenCalledOnce();
  expect(add.mock.lastCall?.[0]).toMatchObject({ ...camry, userId: 1, license: 'abc1234', state: 'WA' });
  expect(transfer).toHaveBeenCalledTimes(2);
  expect(transfer.mock.lastCall?.[0]).toEqual({ userId: 7, vehicleIds: [9] });
});
