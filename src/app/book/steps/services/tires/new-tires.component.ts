/*
 * Collects the answers about tires in one form and turns them into notes for the technician. The
 * child components write to parts of the same form, whose model is the `tireOptions` signal, so
 * every answer updates the size, `ready` and the results computed from it. The finished service
 * carries the notes, while the tire size is returned separately as a detail of the vehicle.
 */
import { Component, computed, inject } from '@angular/core';
import { form } from '@angular/forms/signals';
import type { ServiceItem } from '../../../../core/records/service-item';
import type { Vehicle } from '../../../../core/records/vehicle';
import { UserService } from '../../../../core/user/user.service';
import { ServicePanel } from '../service-panel';
import { TireAmountComponent } from './tire-amount.component';
import { TireLocationComponent } from './tire-location.component';
import { tireNotes } from './tire-notes';
import { chosenSize, initialTireOptions, isAnswered, NEW_TIRES, tireSizes } from './tire-options';
import { TirePreferenceComponent } from './tire-preference.component';
import { TireProviderComponent } from './tire-provider.component';
import { TireSizeComponent } from './tire-size.component';

/** The panel for new tires, and for the repair of flat ones. */
@Component({
  selector: 'app-new-tires',
  imports: [
    TireAmountComponent,
    TireLocationComponent,
    TirePreferenceComponent,
    TireProviderComponent,
    TireSizeComponent,
  ],
  template: `
    @if (isNewTires()) {
      <p>
        Vidadi's mobile tire team can install, mount, and balance new tires on-site, at your home or office.
      </p>
      <app-tire-amount [field]="tireForm.amount" />
      <app-tire-provider [tireOptions]="tireForm" />
    } @else {
      <p>
        Vidadi's mobile tire team can come out and repair flat tires on-site, at your home or office. We will
        do our best to repair it but sometimes the damage cannot be fixed, in which case we need to replace
        both or all 4 tires.
      </p>
      <app-tire-location [field]="tireForm.locations" />
    }
    <app-tire-size [vehicleData]="vehicle()" [tireOptions]="tireForm" />
    <app-tire-preference [tireOptions]="tireForm" />
  `,
  host: { class: 'stack' },
})
export class NewTiresComponent extends ServicePanel {
  private readonly user = inject(UserService).user;

  override readonly component = 'tires';
  /**
   * Every product other than `NEW_TIRES` is treated as a repair. This decides which questions
   * appear, and is passed on to the check for completeness and to the notes.
   */
  protected readonly isNewTires = computed(() => this.entry().productId === NEW_TIRES);

  private readonly tireOptions = this.storedAnswers(() => initialTireOptions(this.vehicle()));
  /**
   * The form keeps no copy of the answers: it writes to `tireOptions`, and a change to that signal
   * shows up in the fields.
   */
  protected readonly tireForm = form(this.tireOptions);
  /**
   * Depends on both the vehicle and the answers. The check, the notes and the vehicle details all
   * read this one signal, so they agree on the size.
   */
  private readonly size = computed(() => chosenSize(this.vehicle(), this.tireOptions()));

  override readonly ready = computed(() => isAnswered(this.isNewTires(), this.tireOptions(), this.size()));

  override readonly finished = computed<ServiceItem | null>(() => {
    // Incomplete answers give null, so notes are never written from a half-filled form.
    if (!this.ready()) return null;
    const notes = tireNotes(this.isNewTires(), this.tireOptions(), this.size(), this.user());
    // The notes come last and so replace any that the service in the catalog has.
    return { ...this.entry().service, notes };
  });
  /**
   * Doesn't wait for `ready`: it follows the current size while other questions are still open.
   */
  override readonly aboutVehicle = computed<Vehicle>(() => ({
    tireSize: this.size(),
    tireSizeId: this.size().id,
    tireSizeOptions: tireSizes(this.vehicle(), this.tireOptions().customSize),
  }));
}
