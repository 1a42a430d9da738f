/*
 * Holds the state of one vehicle's panel: whether it is open, which tab is selected, the label,
 * the photo's address and the last error. Most of it is derived from the inputs, yet can be
 * overridden here until an input changes again. Opening and closing goes through a two-way model,
 * so the parent learns of it and can hide the other vehicles. Labels are saved through
 * GarageVehicles, whereas a removal is only confirmed here and then handed to the parent as an
 * event.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  output,
  resource,
  signal,
} from '@angular/core';
import { MatTab, MatTabContent, MatTabGroup } from '@angular/material/tabs';
import { faChevronDown } from '@fortawesome/free-solid-svg-icons/faChevronDown';
import { faPlus } from '@fortawesome/free-solid-svg-icons/faPlus';
import { faTag } from '@fortawesome/free-solid-svg-icons/faTag';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { isNotEmpty } from '../../core/utilities/emptiness';
import { openWarningModal } from '../../shared/dialogs/warning-modal.component';
import { openEditVehicleInfoDialog } from '../../shared/edit-vehicle/edit-vehicle-info-dialog.component';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { PhotoService } from '../../shared/photos/photo.service';
import { IconComponent } from '../../shared/widgets/icon.component';
import { VehicleHealthComponent } from '../health/vehicle-health.component';
import { ServiceReportListComponent } from '../past-jobs/service-report-list.component';
import { GarageVehicles } from './garage-vehicles';
import { VehicleDetailsComponent } from './vehicle-details.component';

const COMPONENT = 'vehicle-expansion';
const TABS = { health: 0, pastJobs: 1 };

const labelNotSaved: ErrorRecord = {
  header: 'Uh oh!',
  message: 'We had trouble updating the vehicle label. Please try again.',
};

/** Shows one vehicle of the garage. When it is open, it shows the vehicle's health, its past jobs and its details. */
@Component({
  selector: 'app-vehicle-expansion',
  imports: [
    ErrorComponent,
    IconComponent,
    MatTab,
    MatTabContent,
    MatTabGroup,
    ServiceReportListComponent,
    VehicleDetailsComponent,
    VehicleHealthComponent,
  ],
  templateUrl: './vehicle-expansion.component.html',
  styleUrl: './vehicle-expansion.component.scss',
  host: { class: 'stack' },
})
export class VehicleExpansionComponent {
  private readonly garage = inject(GarageVehicles);
  private readonly photoService = inject(PhotoService);
  private readonly eventTrackingService = inject(EventTrackingService);
  private readonly modal = inject(VidadiModalService);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly vehicle = input.required<Vehicle>();
  readonly userData = input.required<UserData>();
  /** The job that the garage was opened for. */
  readonly selectedJobId = input<number | null>(null);
  readonly expanded = model(false);
  readonly selectedJobCleared = output();
  readonly removeVehicleEvent = output();

  protected readonly icons = { add: faPlus, label: faTag, toggle: faChevronDown };
  /**
   * Missing parts are left out before joining, so a vehicle without a trim gets no trailing space
   * and one without a year doesn't start with one.
   */
  protected readonly name = computed(() => {
    const { year, make, model, trim } = this.vehicle();
    return [year, make, model, trim].filter(isNotEmpty).join(' ');
  });
  /** Shows a new label at once, while it is still being saved. */
  protected readonly label = linkedSignal(() => this.vehicle().label);
  protected readonly error = signal<ErrorRecord | null>(null);

  /**
   * A saved label brings a new vehicle object with the same photo. Comparing identifiers keeps the
   * former photo object in that case, so the resource below doesn't request the link again. Two
   * vehicles without a photo count as equal too.
   */
  private readonly photo = computed(() => this.vehicle().photo, {
    equal: (one, other) => one?.identifier === other?.identifier,
  });
  /**
   * While the photo is undefined, the loader doesn't run and the resource has no value.
   */
  protected readonly photoUrl = resource({
    params: () => this.photo(),
    loader: ({ params }) => this.photoService.linkTo(params),
  });

  /** The content is created when the vehicle is first opened, and kept when it is closed. */
  protected readonly wasExpanded = linkedSignal<boolean, boolean>({
    source: this.expanded,
    // Once true, this stays true: opening gives true, and closing gives false || true.
    computation: (expanded, former) => expanded || !!former?.value,
  });
  protected readonly selectedTabIndex = linkedSignal<number | null, number>({
    source: this.selectedJobId,
    // A selected job opens the past jobs. When the job is cleared, the former tab stays, including
    // one that was picked by hand; health is only the start for a vehicle without a selected job.
    computation: (jobId, former) => (jobId ? TABS.pastJobs : (former?.value ?? TABS.health)),
  });

  protected toggle(): void {
    // An error belongs to the last attempt, so opening or closing the panel clears it.
    this.error.set(null);
    this.expanded.update((expanded) => !expanded);
    // The other vehicles disappear or come back, which moves this one.
    const scroll = () => this.element.scrollIntoView({ block: 'nearest' });
    // Scrolling waits for the next rendering, since only then have the other vehicles made room or
    // returned. With 'nearest', a panel that is already fully in view doesn't move.
    afterNextRender({ read: scroll }, { injector: this.injector });
  }

  protected async editLabel(): Promise<void> {
    this.error.set(null);
    const edited = await openEditVehicleInfoDialog(this.modal, { label: this.label(), isFleet: false });
    // Cancelling the dialog and confirming an empty label both end here, without a request.
    if (!edited?.label) return;
    this.label.set(edited.label);
    // On success, the garage puts the saved record in place of the old one while the session
    // lasts, and the label then follows that record again. If the record is outdated, the garage
    // drops the vehicle from its lists and sets its own failure as well.
    const isSaved = await this.garage.rename(this.vehicle(), edited.label, COMPONENT);
    if (!isSaved) this.error.set(labelNotSaved);
  }

  protected async remove(): Promise<void> {
    const { SHOW_REMOVE_VEHICLE_WARNING } = USER_EVENT_TYPE;
    // Tracked before the question is asked, so removals that are then cancelled count as well.
    this.eventTrackingService.trackClickEvent(COMPONENT, 'click', SHOW_REMOVE_VEHICLE_WARNING);
    const { label, year, make, model, trim, license } = this.vehicle();
    const isConfirmed = await openWarningModal(this.modal, {
      warningMessage: 'Are you sure you want to delete this vehicle?',
      warningContent: [label, year, make, model, trim, license].filter(isNotEmpty).join(' - '),
    });
    // Nothing has been removed yet at this point. The listener of this event has to do it, and no
    // error of the removal comes back to this component.
    if (isConfirmed) this.removeVehicleEvent.emit();
  }
}
