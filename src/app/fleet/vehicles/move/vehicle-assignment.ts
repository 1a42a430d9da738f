/*
 * Takes a move from the question to the message about its outcome: it asks for a destination,
 * saves, renews the data that depends on who has the vehicles, and then reports. `isUnderWay` is
 * true only while the move is being saved, not while a dialog is open.
 */
import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { Vehicle } from '../../../core/records/vehicle';
import { reasonFor } from '../../../core/requests/outcome';
import { SavedVehicles } from '../../../core/user/saved-vehicles';
import { openErrorDialog } from '../../../shared/dialogs/error-dialog';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { SnackBarService } from '../../../shared/snack-bar/snack-bar.service';
import { FleetService } from '../../fleet.service';
import { HealthCheck } from '../health-check';
import { openVehicleAssignModal } from './vehicle-assign-modal.component';

/** Moves vehicles to the employee or hub that the user chooses. */
@Injectable()
export class VehicleAssignment {
  private readonly savedVehicles = inject(SavedVehicles);
  private readonly fleetService = inject(FleetService);
  private readonly healthCheck = inject(HealthCheck);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);

  readonly isUnderWay = signal(false);

  /** Returns whether the vehicles have been moved. `leaving` are the ids of employees who can't be chosen. */
  async assign(vehicles: readonly Vehicle[], leaving: readonly number[] = []): Promise<boolean> {
    const destination = await openVehicleAssignModal(this.modal, leaving);
    if (!destination) return false;
    this.isUnderWay.set(true);
    const outcome = await this.savedVehicles.move(vehicles, destination, 'vehicle-assign-modal');
    this.isUnderWay.set(false);
    // This happens after a failure too, since some of the vehicles may have been moved. It sends
    // no request, but marks them for the next check.
    this.healthCheck.renew(vehicles);
    void this.fleetService.refresh();
    // The user may have left during the request. Then no message appears, but the data has already
    // been renewed above.
    if (this.destroyRef.destroyed) return false;
    if (outcome.is === 'done') {
      // A missing `hubId` or 0 means that an employee was chosen.
      const holder = destination.hubId ? 'hub' : 'employee';
      this.snackBar.show(`Vehicle was assigned to ${holder} successfully.`);
    } else {
      const notMoved = {
        message: 'Uh oh! We had trouble assigning one or more vehicle. Please try again.',
      };
      await openErrorDialog(this.modal, reasonFor(outcome, notMoved), { primary: 'Back' });
    }
    return outcome.is === 'done';
  }
}
