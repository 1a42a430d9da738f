/*
 * Lays out the account page as a stack of cards and works out which of them this session gets. The
 * role card and the payment card hang on computed conditions, while the last card either offers
 * deletion or, to a second person, names the owner who may do it. Deletion itself runs in a
 * dialog, whose result decides whether the error above the button is shown.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ORGANIZATION_TYPES } from '../../core/constants/users';
import { ConstantsService } from '../../core/constants.service';
import { AuthService } from '../../core/session/auth.service';
import { RoleService } from '../../core/session/role.service';
import { UserService } from '../../core/user/user.service';
import { ErrorComponent } from '../../shared/errors/error.component';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { FullNamePipe } from '../../shared/pipes/full-name.pipe';
import { AccountPageComponent } from '../frame/account-page.component';
import { openAccountDeletionDialog } from './account-deletion-confirmation-modal.component';
import { PaymentMethodsComponent } from './payment-methods.component';
import { RoleCardComponent } from './role-card.component';
import { ServiceLocationsComponent } from './service-locations.component';
import { UserInformationComponent } from './user-information.component';

/** Shows the personal details, the saved places and the payment methods of the signed-in user. */
@Component({
  selector: 'app-account',
  imports: [
    AccountPageComponent,
    ErrorComponent,
    FullNamePipe,
    PaymentMethodsComponent,
    RoleCardComponent,
    ServiceLocationsComponent,
    UserInformationComponent,
  ],
  template: `
    <app-account-page heading="Account">
      @if (hasRole()) {
        <app-role-card />
      }
      <app-user-information />
      <app-service-locations />
      @if (showsPayment()) {
        <app-payment-methods />
      }
      <section class="card">
        @if (isSecondPerson) {
          <h2>Delete the account</h2>
          @let owner = user() | fullName;
          <p class="quiet">Only the owner{{ owner && ', ' + owner + ',' }} can delete this account.</p>
        } @else {
          <h2>Delete your account</h2>
          @if (deletionFailed()) {
            <app-error errorMessage="There was a problem deleting your account." />
          }
          <div class="setting">
            <span class="quiet">You will no longer be able to sign in.</span>
            <button type="button" class="link" (click)="deleteAccount()">Delete Account</button>
          </div>
        }
      </section>
    </app-account-page>
  `,
})
export class AccountComponent {
  private readonly constantsService = inject(ConstantsService);
  private readonly modal = inject(VidadiModalService);
  protected readonly user = inject(UserService).user;
  private readonly role = inject(RoleService).role;

  /**
   * The second person on an account can't delete it here: their session has the owner's id, so the backend would delete
   * the owner's account.
   */
  protected readonly isSecondPerson = inject(AuthService).getSidekickIdFromToken() > 0;

  /**
   * Both parts are needed: a selected role alone doesn't show the card if the user's organisation
   * is not a fleet, and a fleet user without a selected role doesn't see it either.
   */
  protected readonly hasRole = computed(
    () => !!this.role() && this.user().orgType === ORGANIZATION_TYPES.FLEET,
  );
  protected readonly showsPayment = computed(
    () => this.constantsService.getAppConstants().paymentInTheBookingFlow,
  );
  /**
   * Set from the result of the dialog, so true means that a deletion was tried and failed.
   */
  protected readonly deletionFailed = signal(false);

  constructor() {
    describePage('Vidadi - Account');
  }

  /**
   * Opens the deletion dialog and waits until it reports back. The button has no other path to
   * deletion, so any confirmation belongs in that dialog.
   */
  protected async deleteAccount(): Promise<void> {
    // Clears the message of an earlier attempt first. Otherwise it would stay on the page behind
    // the dialog while the user tries again.
    this.deletionFailed.set(false);
    this.deletionFailed.set(await openAccountDeletionDialog(this.modal));
  }
}
