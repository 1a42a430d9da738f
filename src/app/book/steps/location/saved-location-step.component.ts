/*
 * Lets a customer confirm, change or add a location, and hands the result to the cart. The
 * selector's choice goes through complete(), while a location from the dialog is already in the
 * cart when the dialog's promise resolves. Both ways then settle the pick and check the chosen
 * time again. What is shown but not yet booked is kept as a pick, so that it survives leaving the
 * step.
 */
import { afterNextRender, Component, inject, linkedSignal, viewChild } from '@angular/core';
import type { Location } from '../../../core/records/location';
import { UserService } from '../../../core/user/user.service';
import { isNotEmpty } from '../../../core/utilities/emptiness';
import { openConfirmDialog } from '../../../shared/dialogs/confirm-dialog-content.component';
import { DETAILS_IN_DOUBT, isSameLocation } from '../../../shared/location/location-details';
import { LocationSelectorComponent } from '../../../shared/location/location-selector.component';
import { VidadiModalService } from '../../../shared/modal/vidadi-modal.service';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, StepOutcome } from '../booking-step';
import { copyIntoPick } from '../form-pick';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { ChosenTime } from '../schedule/chosen-time';
import { NewLocationService } from './new-location.service';

/** The step that asks for the car's location if the customer has saved locations. */
@Component({
  selector: 'app-saved-location-step',
  imports: [LocationSelectorComponent],
  template: `
    <app-location-selector
      [userLocations]="user().locations ?? []"
      [data]="data()"
      (addLocation)="openAddLocationModal()"
    />
  `,
})
export class SavedLocationStepComponent extends BookingStep {
  /**
   * Needed only after the dialog, where no caller is waiting for the outcome of complete().
   */
  private readonly flow = inject(BookingFlow);
  private readonly chosenTime = inject(ChosenTime);
  private readonly modal = inject(VidadiModalService);
  private readonly newLocationService = inject(NewLocationService);
  private readonly cart = inject(JobRequestService);
  protected readonly user = inject(UserService).user;
  private readonly answers = inject(BookingAnswers);
  /**
   * Read once, before the constructor starts to overwrite the pick with what the form shows.
   */
  private readonly begun = this.answers.picked('location')();
  /** What the customer chose before, until the booking gets another location. */
  protected readonly data = linkedSignal<Location, Location>({
    // There is no previous value on the first run, so a saved location picked earlier wins.
    // Example: with location 4 picked and 2 in the cart, 4 is shown; if the cart then gets 9, 9 is
    // shown. A pick without an id is not used here, since the constructor handles it.
    source: () => this.cart.jobRequest().location,
    computation: (booked, previous) => (!previous && this.begun?.id ? this.begun : booked),
  });
  /**
   * Can't be read before the view exists, so it is used only after rendering or in answer to the
   * customer.
   */
  private readonly selector = viewChild.required(LocationSelectorComponent);

  constructor() {
    super();
    // Null means there is nothing to remember: the selector shows the booked location or, while
    // the cart has none, the first saved one. A customer without saved locations is compared with
    // an empty one.
    copyIntoPick('location', () => {
      const { location: booked } = this.cart.jobRequest();
      const [proposed = {}] = this.user().locations ?? [];
      const shown = this.selector().location();
      return isSameLocation(shown, isNotEmpty(booked) ? booked : proposed) ? null : shown;
    });
    // The customer had begun to enter a location as a visitor, and has signed in since.
    const { begun } = this;
    // An address without an id has not been saved yet, so the dialog opens with it. A saved
    // location in the cart takes precedence. Waiting for the render lets the step appear first.
    if (begun?.address && !begun.id && !this.cart.jobRequest().location.id)
      afterNextRender(() => void this.openAddLocationModal(begun));
  }

  async complete(): Promise<StepOutcome> {
    const location = this.selector().complete();
    if (!location) return false;
    // Only fleet customers are asked, and only if they left the details unchanged. Cancelling
    // returns before the cart is touched.
    const isInDoubt = this.user().fleet && !this.selector().detailsChanged();
    if (isInDoubt && !(await this.verifyLocationDetails())) return false;
    this.cart.setLocation(location);
    this.answers.settle('location');
    return this.chosenTime.verify();
  }

  protected async openAddLocationModal(begun?: Location): Promise<void> {
    // False means the customer has added nothing, so pick, time and flow stay as they are.
    if (!(await this.newLocationService.openAddLocationModal(begun))) return;
    this.answers.settle('location');
    // The dialog is not part of complete(), so the step has to move the booking on by itself,
    // provided the chosen time still holds.
    if (await this.chosenTime.verify()) this.flow.stepDone();
  }

  private async verifyLocationDetails(): Promise<boolean> {
    const warning = { header: 'Verify Location Details', message1: DETAILS_IN_DOUBT };
    const buttons = { primary: 'OK', secondary: 'Cancel' };
    // An empty result counts as a refusal, which keeps the customer on this step.
    return !!(await openConfirmDialog(this.modal, warning, buttons, { disableClose: true }));
  }
}
