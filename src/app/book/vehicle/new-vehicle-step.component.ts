/*
 * Shows the form for a new vehicle and, when the step completes, turns what was entered into the
 * vehicle of the cart. The child component holds the input. complete() takes its result, compares
 * it with the vehicle already in the cart, saves it if a compared field differs, and then either
 * sets it in the cart or hands it to the booked vehicle service. Signed-in customers save through
 * the garage, visitors through the user service with their prospect id.
 */
import { Component, inject, viewChild } from '@angular/core';
import type { Vehicle } from '../../core/records/vehicle';
import { done, failed, Outcome, reasonFor } from '../../core/requests/outcome';
import { answerOf } from '../../core/requests/reply-of';
import { UserService } from '../../core/user/user.service';
import { GarageService } from '../../shared/vehicle/garage.service';
import { emptyIdentifier } from '../../shared/vehicle/identifier-form.component';
import { ChosenVehicle, NewVehicleV2Component } from '../../shared/vehicle/new-vehicle-v2.component';
import { BookingFlow } from '../flow/booking-flow';
import { BookingStep, genericError, StepOutcome } from '../flow/booking-step';
import { BookingVisit } from '../flow/booking-visit';
import { JobRequestService } from '../job-request.service';
import { BookedVehicleService } from './booked-vehicle.service';

const COMPONENT = 'dynamic-flow';

/** The fields that decide the price. Other changes to a vehicle don't need a new quote. */
const specification = ['vin', 'license', 'year', 'makeId', 'modelId', 'trimId', 'engineId'] as const;
/**
 * A difference in one of these makes complete() save the vehicle again. Mileage is left out, so
 * new mileage alone doesn't cause a save.
 */
const told = [...specification, 'transmission', 'drivetrain'] as const;

/** Which vehicle it is, for visitors and for customers who have none yet. */
@Component({
  selector: 'app-new-vehicle-step',
  imports: [NewVehicleV2Component],
  template: `
    <app-new-vehicle-v2
      [data]="data"
      [(entered)]="entered"
      [intentToBookServices]="visit.isSingleService()"
      (submitted)="flow.completeStep()"
    />
  `,
})
export class NewVehicleStepComponent extends BookingStep {
  private readonly userService = inject(UserService);
  private readonly garage = inject(GarageService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly cart = inject(JobRequestService);
  /**
   * Exists once the view has been rendered. Angular throws if draft(), back() or complete() read
   * it earlier.
   */
  private readonly stepper = viewChild.required(NewVehicleV2Component);
  protected readonly flow = inject(BookingFlow);
  protected readonly visit = inject(BookingVisit);

  /**
   * Read once, while the component is built, so visit and cart have to be declared above it. A
   * draft goes before the vehicle in the cart.
   */
  protected readonly data = this.visit.draftOf<Vehicle>('vehicle') ?? this.cart.jobRequest().vehicle;

  protected readonly entered = this.visit.told(
    'vehicle identifier',
    emptyIdentifier(this.userService.getCurrentUserData()),
  );

  override draft(): Vehicle {
    return this.stepper().draft();
  }

  override back(): boolean {
    return this.stepper().back();
  }

  async complete(): Promise<StepOutcome> {
    const chosen = await this.stepper().next();
    if (!chosen) return false;
    const booked = this.cart.jobRequest().vehicle;
    // Without a booked id nothing counts as the same. The comparison is strict: if only
    // transmission goes from 1 to 2, isSame(told) is false and the vehicle is saved, yet
    // isSame(specification) is true and the cart takes it without bookedVehicle.take().
    const isSame = (fields: readonly (keyof Vehicle)[]) =>
      !!booked.id && fields.every((field) => booked[field] === chosen.vehicle[field]);
    const { mileage } = chosen.vehicle;
    const outcome = isSame(told) ? done({ ...booked, mileage }) : await this.save(chosen);
    if (outcome.is !== 'done') return reasonFor(outcome, genericError);
    const { answer: vehicle } = outcome;
    // If the customer prefers to keep the former vehicle, the booking continues with that one.
    if (isSame(specification)) this.cart.setVehicle(vehicle);
    else await this.bookedVehicle.take(vehicle);
    return true;
  }

  private async save(chosen: ChosenVehicle): Promise<Outcome<Vehicle>> {
    if (this.flow.signedIn()) return this.garage.take(chosen, COMPONENT);
    const { prospectId } = this.userService.getCurrentUserData();
    const reply = await answerOf(this.userService.newVehicle({ ...chosen.vehicle, prospectId }, COMPONENT));
    // A reply without a vehicle counts as a failure, for which complete() returns a reason.
    return reply?.vehicle ? done(reply.vehicle) : failed();
  }
}
