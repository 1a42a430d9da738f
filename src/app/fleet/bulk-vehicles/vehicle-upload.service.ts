import { inject, Injectable } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import type { Vehicle } from '../../core/records/vehicle';
import { whatBecameOf } from '../../core/requests/errands';
import { answerOf, isSettled, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleRow, vehicleOf } from './bulk-vehicle-row';

export interface UploadOutcome {
  readonly saved: readonly BulkVehicleRow[];
  readonly failedAdds: readonly BulkVehicleRow[];
  readonly failedUpdates: readonly BulkVehicleRow[];
}

/** Saves the vehicles of an upload: the account's own ones are updated, the others added. */
@Injectable()
export class VehicleUploadService {
  private readonly userService = inject(UserService);
  /** What was sent last got no answer: it may be there, and would be there twice. */
  private isUncertain = false;

  async send(rows: readonly BulkVehicleRow[]): Promise<UploadOutcome> {
    const known = rows.filter(({ verdict }) => verdict === 'existing');
    const added = rows.filter(({ verdict }) => verdict !== 'existing');
    const [failedAdds, ...updates] = await Promise.all([
      added.length > 0 ? this.failedAdds(added) : [],
      ...known.map(async (row) => ({ row, isSaved: await this.update(vehicleOf(row)) })),
    ]);
    // Their owner's list shows them from now on.
    void answerOf(this.userService.getUser());
    const failedUpdates = updates.filter(({ isSaved }) => !isSaved).map(({ row }) => row);
    const failed = new Set([...failedAdds, ...failedUpdates]);
    return { saved: rows.filter((row) => !failed.has(row)), failedAdds, failedUpdates };
  }

  private async failedAdds(rows: readonly BulkVehicleRow[]): Promise<readonly BulkVehicleRow[]> {
    const open = this.isUncertain ? await this.unsavedOf(rows) : rows;
    if (!open) return rows;
    if (open.length === 0) return [];

    const vehicles = open.map(vehicleOf);
    const reply = await replyOf(this.userService.addVehicles({ vehicles }, 'bulk-vehicles'));
    const { responseCode, failedVehicles: refused = [] } = reply;
    this.isUncertain = refused.length === 0 && !isSettled(responseCode);
    if (refused.length > 0) return open.filter((row) => refused.some(isSame(vehicleOf(row))));
    if (!this.isUncertain) return responseCode === RESPONSE_CODE.SUCCESS ? [] : open;

    let left: readonly BulkVehicleRow[] | null = null;
    await whatBecameOf(async () => {
      left = await this.unsavedOf(open);
      return left?.length === 0 || null;
    });
    return left ?? open;
  }

  /** Those that the account doesn't have; null when nobody can tell. */
  private async unsavedOf(rows: readonly BulkVehicleRow[]): Promise<readonly BulkVehicleRow[] | null> {
    const user = await answerOf(this.userService.getUser());
    if (!user?.id) return null;
    return rows.filter((row) => !user.vehicles?.some(isSame(vehicleOf(row))));
  }

  private async update(vehicle: Vehicle): Promise<boolean> {
    const { id: userId } = this.userService.getCurrentUserData();
    const body = { ...vehicle, inactive: false, userId };
    const { responseCode } = await replyOf(this.userService.updateVehicle(body, 'bulk-vehicle'));
    if (isSettled(responseCode)) return responseCode === RESPONSE_CODE.SUCCESS;
    const found = await answerOf(this.userService.fetchVehicle({ vehicleId: vehicle.id ?? 0 }));
    return !!found?.vehicle && isKept(found.vehicle, body);
  }
}

const haveSame = (one: Vehicle, other: Vehicle, fields: readonly (keyof Vehicle)[]) =>
  fields.every((field) => String(one[field] ?? '') === String(other[field] ?? ''));

const isKept = (found: Vehicle, sent: Vehicle) =>
  !found.inactive && haveSame(found, sent, ['label', 'mileage']);

/** A vehicle that was described by hand may have neither a VIN nor a plate. */
const isSame = (one: Vehicle) => (other: Vehicle) => {
  if (one.vin) return one.vin === other.vin;
  if (one.license) return haveSame(one, other, ['license', 'state']);
  return haveSame(one, other, ['vin', 'license', 'year', 'make', 'model', 'label', 'mileage']);
};
