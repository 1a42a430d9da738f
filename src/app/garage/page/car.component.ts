import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { form, FormField } from '@angular/forms/signals';
import { MatButton } from '@angular/material/button';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { ActivatedRoute, ParamMap, RouterLink } from '@angular/router';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { faWarehouse } from '@fortawesome/free-solid-svg-icons/faWarehouse';
import { map, switchMap } from 'rxjs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Job } from '../../core/records/job';
import { isInPlate, Vehicle } from '../../core/records/vehicle';
import { answerOf, isDone, replyOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { withPatience } from '../../platform/patience';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { vehicleDisplay } from '../../shared/pipes/vehicle-display.pipe';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import type { ChosenVehicle } from '../../shared/vehicle/new-vehicle-v2.component';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import {
  VEHICLES_PER_PAGE,
  VehicleExpansionListComponent,
} from '../vehicles/vehicle-expansion-list.component';
import { GarageVehicles } from '../vehicles/garage-vehicles';

const COMPONENT = 'car';

const notAdded: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had trouble adding the vehicle. Please try again.',
};

/** Shows the customer's vehicles: what each one is, how it is, what was done and what should be done next. */
@Component({
  selector: 'app-car',
  imports: [
    ErrorComponent,
    IconComponent,
    FormField,
    FullPageSpinnerComponent,
    MatButton,
    MatFormField,
    MatInput,
    MatLabel,
    RouterLink,
    TakesFocusDirective,
    TryAgainComponent,
    VehicleExpansionListComponent,
    VidadiSpinnerComponent,
  ],
  providers: [GarageVehicles],
  templateUrl: './car.component.html',
})
export class CarComponent {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  protected readonly garage = inject(GarageVehicles);

  protected readonly icons = { garage: faWarehouse, add: faPlus, vehicle: faCar };
  protected readonly searchTerm = form(signal(''));
  /** One vehicle is open at a time, and the list shows only that one. */
  protected readonly openVehicleId = signal<number | null>(null);
  protected readonly filteredVehicles = computed(() => {
    const wanted = this.searchTerm().value().toLowerCase();
    const isWanted = (vehicle: Vehicle) =>
      vehicleDisplay(vehicle, true).toLowerCase().includes(wanted) || isInPlate(wanted, vehicle.license);
    // The open vehicle stays, even if a new label no longer matches the search.
    return this.garage.all().filter((vehicle) => vehicle.id === this.openVehicleId() || isWanted(vehicle));
  });
  protected readonly openVehicle = computed(() =>
    this.filteredVehicles().find(({ id }) => id === this.openVehicleId()),
  );
  /** The job that a link asked for, until it has been shown. */
  protected readonly selectedJob = signal<Job | null>(null);
  /** The vehicle of that job is still being looked up. */
  protected readonly isFindingJob = signal(false);

  protected readonly hasSearch = computed(
    () => this.garage.all().length > VEHICLES_PER_PAGE && !this.openVehicle(),
  );
  protected readonly canAdd = computed(
    () => !this.garage.user().masterUserId && (!this.openVehicle() || this.garage.all().length === 1),
  );

  /** The vehicle that was added or removed last. The pressed button may have disappeared with it. */
  protected readonly lastChanged = signal<Vehicle | null>(null);
  private isAdding = false;
  /** A new vehicle is being loaded. */
  protected readonly isRefreshing = signal(false);
  protected readonly isRemoving = signal(false);

  constructor() {
    describePage('Vidadi - Manage Vehicles');
    const query = inject(ActivatedRoute).queryParamMap.pipe(takeUntilDestroyed());
    query.subscribe((params) => this.openVehicleId.update((open) => numberIn(params, 'vehicleId') || open));
    query
      .pipe(
        map((params) => numberIn(params, 'jobId')),
        switchMap((jobId) => {
          const job = jobId ? this.findJob(jobId) : Promise.resolve(undefined);
          this.isFindingJob.set(jobId > 0);
          void withPatience(job).then(() => this.isFindingJob.set(false));
          return job;
        }),
      )
      .subscribe((job) => {
        if (!job) return;
        this.selectedJob.set(job);
        this.openVehicleId.set(job.vehicleId ?? null);
      });
  }

  protected async addVehicle(): Promise<void> {
    if (this.isAdding) return;
    this.isAdding = true;
    this.garage.failure.set(null);
    const isAdded = this.garage.user().fleet ? this.addToFleet() : this.addOwn();
    await isAdded.finally(() => (this.isAdding = false));
  }

  protected async removeVehicle(vehicle: Vehicle): Promise<void> {
    if (this.isRemoving()) return;
    this.garage.failure.set(null);
    this.isRemoving.set(true);
    const failure = await this.garage.remove(vehicle);
    this.isRemoving.set(false);
    this.garage.failure.set(failure);
    if (failure) return;
    await this.showAll();
    this.lastChanged.set(vehicle);
  }

  private async addToFleet(): Promise<void> {
    const dialog = await this.modal.load(() => import('../../shared/vehicle/fleet-add-vehicle-dialog'));
    const vehicle = await dialog?.openFleetAddVehicleDialog(this.modal, this.garage.employees());
    if (!vehicle) return;
    this.isRefreshing.set(true);
    await this.showAll(vehicle);
    this.isRefreshing.set(false);
    this.lastChanged.set(vehicle);
  }

  private async addOwn(): Promise<void> {
    const { SHOW_ADD_VEHICLE_MODAL } = USER_EVENT_TYPE;
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', SHOW_ADD_VEHICLE_MODAL);
    const dialog = await this.modal.load(() => import('../../shared/vehicle/add-vehicle-dialog'));
    let isKnown = false;
    const save = async (chosen: ChosenVehicle) => {
      isKnown = !chosen.isNew;
      const outcome = await this.garage.add(chosen);
      // The dialog stays open until the garage is loaded, so that the list behind it changes only once.
      if (outcome.is === 'done') await this.showAll(outcome.answer);
      return outcome;
    };
    const vehicle = await dialog?.openAddVehicleDialog(this.modal, save, { failure: notAdded });
    if (!vehicle) return;
    if (isKnown) this.openVehicleId.set(vehicle.id ?? null);
    this.lastChanged.set(vehicle);
  }

  /**
   * Loads the garage and shows all of it. If there is only one vehicle, it opens. If one was open, the new vehicle
   * opens in its place.
   */
  private async showAll(added?: Vehicle): Promise<void> {
    this.searchTerm().value.set('');
    await withPatience(answerOf(this.userService.getUser()));
    const [first, ...others] = this.garage.all();
    if (others.length === 0) this.openVehicleId.set(first?.id ?? null);
    else if (added && this.openVehicle()) this.openVehicleId.set(added.id ?? null);
  }

  /** Returns nothing if the customer has opened another vehicle in the meantime. */
  private async findJob(jobId: number): Promise<Job | undefined> {
    const openVehicleId = this.openVehicleId();
    const reply = await replyOf(this.userService.getAllJobs({ jobId }));
    if (isDone(reply)) return openVehicleId === this.openVehicleId() ? reply.jobs?.[0] : undefined;
    const { FIND_JOBS } = USER_EVENT_TYPE;
    this.eventTrackingService.trackErrorEvent(
      COMPONENT,
      'error',
      { ...this.userService.getAllJobs, eventType: FIND_JOBS },
      '',
      reply.responseCode,
    );
    return undefined;
  }
}

/** Returns an id from the query of a link, or 0 if there is none. */
const numberIn = (params: ParamMap, name: string) => parseInt(params.get(name) ?? '', 10) || 0;
