import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../../core/session/auth.service';
import { tokenOf } from '../../core/session/session.testing';
import type { BulkVehicleRow } from './bulk-vehicle-row';
import { VehicleUploadService } from './vehicle-upload.service';

it('tells a vehicle without a VIN and a plate from the refused ones', async () => {
  TestBed.configureTestingModule({ providers: [VehicleUploadService] });
  TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 12 }));
  const rows: readonly BulkVehicleRow[] = [
    { vin: 'A1', year: 2015, make: 'Ford' },
    { year: 2015, make: 'Ford' },
  ].map((vehicle, id) => ({ id, submittedVehicle: vehicle, retrievedVehicle: vehicle, verdict: 'new' }));

  const outcome = TestBed.inject(VehicleUploadService).send(rows);
  const backend = TestBed.inject(HttpTestingController);
  const call = await vi.waitFor(() => backend.expectOne(({ url }) => url.endsWith('/user/addvehicles')));
  call.flush({ responseCode: 101, failedVehicles: [{ vin: 'A1', year: 2015, make: 'Ford' }] });
  expect(await outcome).toMatchObject({ saved: [rows[1]], failedAdds: [rows[0]] });
});
