/*
 * Derives from the app's constants and the user whether a note about the reservation appears, and
 * which amount it names.
 */
import { Component, computed, inject } from '@angular/core';
import { ConstantsService } from '../../core/constants.service';
import { UserService } from '../../core/user/user.service';

/** Tells customers how much will be reserved on their card. Empty if nothing will be reserved. */
@Component({
  selector: 'app-preauth-note',
  template: `
    @if (isShown()) {
      * 24 hours prior to your appointment, Vidadi will reserve {{ amount() }} from your available credit
      balance until your service is completed and the full amount is posted to your account.
    }
  `,
  host: { class: 'quiet', '[hidden]': '!isShown()' },
  styles: `
    :host {
      display: block;
    }
  `,
})
export class PreauthNoteComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly user = inject(UserService).user;

  /**
   * PREAUTH_ENABLED is needed for everyone, and PREAUTH_FLEET in addition for a user with a fleet.
   */
  protected readonly isShown = computed(() => {
    const { PREAUTH_ENABLED, PREAUTH_FLEET } = this.constantsService;
    return !!PREAUTH_ENABLED && (!this.user().fleet || !!PREAUTH_FLEET);
  });
  /**
   * A limit of 50 gives "$50". A missing limit or 0 gives the wording about the total amount.
   */
  protected readonly amount = computed(() => {
    const limit = this.constantsService.PREAUTH_LIMIT ?? 0;
    return limit > 0 ? `$${limit}` : 'the total amount of your job';
  });
}
