/*
 * Tests how the vehicle selector saves a typed mileage, driving the rendered page through its
 * field and buttons while the requests of the user service are replaced by spies. The first test
 * follows a refused and then an accepted save, and checks the prompt, the component's data and the
 * stored user. The second holds the reply back to show that a caller of `saveTyped` gets its
 * result from a save in progress.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { Call } from '../../core/requests/call';
import { answered, refused } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { MileageUpdateService } from './mileage-update.service';
import { VehicleSelectorSearchComponent } from './vehicle-selector-search.component';

it('asks for a required mileage until one is saved, even if the field is hidden', async () => {
  const users = TestBed.inject(UserService);
  const van = { id: 4, make: 'Ford', model: 'Transit', mileage: 1200, extraInfo: { color: 'white' } };
  // The setting is the text 'false', not a boolean. It makes the mileage required here, which is
  // why the field appears despite `hideMileage`.
  users.updateUserData({ id: 1, orgConfig: { 'vehicle.mileage.optional': 'false' }, vehicles: [van] });
  vi.spyOn(users, 'fetchVehicle').mockReturnValue(answered({ responseCode: 100, vehicle: van }));
  // The order matters: the first save is refused, and each later one succeeds.
  const update = vi
    .spyOn(users, 'updateVehicle')
    .mockReturnValueOnce(refused({ responseCode: 200 }))
    .mockReturnValue(answered({ responseCode: 100, fetchDate: '2026-05-04' }));

  const fixture = TestBed.createComponent(VehicleSelectorSearchComponent);
  fixture.componentRef.setInput('data', van);
  fixture.componentRef.setInput('hideMileage', true);
  fixture.autoDetectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const enter = async (mileage: string) => {
    const field = page.querySelector<HTMLInputElement>('input[type=number]');
    if (!field) throw new Error('There is no field for the mileage.');
    field.value = mileage;
    // Setting `value` from code fires no event, so the form would not notice the new text without
    // this one.
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Update'))?.click();
    await fixture.whenStable();
  };

  // One less than the known 1200, so no request may go out.
  await enter('1199');
  expect(update).not.toHaveBeenCalled();
  // This save uses up the refusal, so the prompt has to stay.
  await enter('1300');
  expect(page.textContent).toContain('Please update vehicle mileage to continue.');
  await enter('1300');
  expect(page.textContent).not.toContain('Please update vehicle mileage to continue.');
  // The saved vehicle keeps its other fields, such as `extraInfo`, and takes its update date from
  // the reply's `fetchDate`.
  const updated = { ...van, mileage: 1300, updateDate: '2026-05-04' };
  expect(fixture.componentInstance.data()).toEqual(updated);
  expect(users.getCurrentUserData().vehicles).toEqual([updated]);
});

it('lets the booking wait for a mileage that is still being saved', async () => {
  const users = TestBed.inject(UserService);
  const van = { id: 4, make: 'Ford', model: 'Transit', mileage: 1200 };
  vi.spyOn(users, 'fetchVehicle').mockReturnValue(answered({ responseCode: 100, vehicle: van }));
  // Stays silent until the test sends a value, which keeps the save pending.
  const reply = new Subject<{ responseCode: number }>();
  vi.spyOn(users, 'updateVehicle').mockReturnValue(new Call(() => reply));
  const fixture = TestBed.createComponent(VehicleSelectorSearchComponent);
  fixture.componentRef.setInput('data', van);
  fixture.autoDetectChanges();
  const page = fixture.nativeElement as HTMLElement;
  const press = async (name: string) => {
    // Searches the label as well as the text, so that a button showing only an icon can be found.
    const named = ({ textContent, ariaLabel }: HTMLElement) => `${ariaLabel} ${textContent}`.includes(name);
    [...page.querySelectorAll('button')].find(named)?.click();
    await fixture.whenStable();
  };
  await press('Edit');
  const field = page.querySelector<HTMLInputElement>('input[type=number]');
  if (!field) throw new Error('There is no field for the mileage.');
  field.value = '1300';
  field.dispatchEvent(new Event('input'));
  await press('Update');

  const saved = TestBed.inject(MileageUpdateService).saveTyped()?.();
  // A `Subject` doesn't replay values. A reply sent before the request is subscribed would be
  // lost, and `saved` would never settle.
  await vi.waitFor(() => expect(reply.observed).toBe(true));
  reply.next({ responseCode: 100 });
  expect(await saved).toBe(true);
  expect(fixture.componentInstance.data().mileage).toBe(1300);
});
