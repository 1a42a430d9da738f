import { inject, Service } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { BulkVehicleRow, vehicleOf } from './bulk-vehicle-row';

export interface UploadOutcome {
  readonly saved: readonly BulkVehicleRow[];
  readonly failedAdds: readonly BulkVehicleRow[];
  readonly failedUpdates: readonly BulkVehicleRow[];
}

const isSame = (one: Vehicle) => (other: Vehicle) =>
  one.vin ? one.vin === other.vin : one.license === other.license && one.state === other.state;

/** Saves the vehicles of an upload: the account's own ones are updated, the others added. */
@Service()
export class VehicleUploadService {
  private readonly userService = inject(UserService);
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
    // What was sent without an answer may be there, and would be there twice.
    const open = this.isUncertain ? await this.unsavedOf(rows) : rows;
    if (open.length === 0 || this.isUncertain) return open;

    const vehicles = open.map(vehicleOf);
    const reply = await replyOf(this.userService.addVehicles({ vehicles }, 'bulk-vehicles'));
    this.isUncertain = reply.responseCode === undefined;
    if (this.isUncertain) return this.unsavedOf(open);
    const { failedVehicles: refused = [] } = reply;
    if (refused.length > 0) return open.filter((row) => refused.some(isSame(vehicleOf(row))));
    return isDone(reply) ? [] : open;
  }

  /** Those that the account doesn't have; all of them while nobody can tell. */
  private async unsavedOf(rows: readonly BulkVehicleRow[]): Promise<readonly BulkVehicleRow[]> {
    const user = await answerOf(this.userService.getUser());
    if (!user?.id) return rows;
    this.isUncertain = false;
    return rows.filter((row) => !user.vehicles?.some(isSame(vehicleOf(row))));
  }

  private async update(vehicle: Vehicle): Promise<boolean> {
    const { id: userId } = this.userService.getCurrentUserData();
    const body = { ...vehicle, inactive: false, userId };
    return isDone(await replyOf(this.userService.updateVehicle(body, 'bulk-vehicle')));
  }
}
