import { Component, inject } from '@angular/core';
import { LinkVehicleService } from './link-vehicle.service';

/** Says that the vehicle of a link is still being looked up. */
@Component({
  selector: 'app-link-vehicle-notice',
  template: `
    @if (beganEarly) {
      <p class="notice" role="status" [style.visibility]="isLookingUp() ? null : 'hidden'">
        We are still looking up your vehicle.
      </p>
    }
  `,
})
export class LinkVehicleNoticeComponent {
  protected readonly isLookingUp = inject(LinkVehicleService).isLookingUp;
  /** The message keeps its room afterwards, so that the buttons below it don't move. */
  protected readonly beganEarly = this.isLookingUp();
}
