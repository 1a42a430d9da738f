import { inject, Service } from '@angular/core';
import type { Location } from '../../../core/records/location';
import { UserService } from '../../../core/user/user.service';
import { openNewLocationDialog } from '../../../shared/location/new-location-dialog';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { JobRequestService } from '../../cart/job-request.service';

/** Puts new locations into the booking. */
@Service()
export class NewLocationService {
  private readonly cart = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private readonly modal = inject(VidadiModalService);

  /** Lets a customer add a location, and puts it into the cart. Returns whether the customer has added one. */
  async openAddLocationModal(data?: Location): Promise<boolean> {
    const location = await openNewLocationDialog(this.modal, { data });
    if (location) this.choose(location);
    return !!location;
  }

  /** Puts the location into the cart, and shows it among the locations that the user has saved. */
  choose(location: Location): void {
    this.cart.setLocation(location);
    this.userService.showLocation(location);
    const { phone, countryCode } = location;
    this.userService.updateUserData({ ...(phone && { phone }), ...(countryCode && { countryCode }) });
  }
}
