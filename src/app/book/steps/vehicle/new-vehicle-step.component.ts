import { Component, computed, effect, inject, signal, untracked, viewChild } from '@angular/core';
import { isSameText } from '../../../core/records/same-car';
import type { Vehicle } from '../../../core/records/vehicle';
import { done, failed, Outcome, reasonFor } from '../../../core/requests/outcome';
import { answerOf } from '../../../core/requests/reply-of';
import { UserService } from '../../../core/user/user.service';
import { GarageService } from '../../../shared/vehicle/garage.service';
import { emptyIdentifier } from '../../../shared/vehicle/identifier-form.component';
import { ChosenVehicle, NewVehicleV2Component } from '../../../shared/vehicle/new-vehicle-v2.component';
import { levels } from '../../../shared/vehicle/vehicle-levels';
import { BookingFlow } from '../../pages/booking-flow';
import { BookingStep, genericError, StepOutcome } from '../booking-step';
import { copyIntoPick } from '../form-pick';
import { BookingAnswers } from '../../stored/booking-answers';
import { JobRequestService } from '../../cart/job-request.service';
import { BookedVehicleService } from './booked-vehicle.service';
import { LinkVehicleNoticeComponent } from './link-vehicle-notice.component';
import { LinkVehicleService } from './link-vehicle.service';

const COMPONENT = 'dynamic-flow';

const marks = ['vin', 'license', 'state'] as const;

/** Whether two records describe the same vehicle, at the same price. One of them may lack some ids. */
const isSameVehicle = (one: Vehicle, other: Vehicle): boolean =>
  marks.every((mark) => isSameText(one[mark], other[mark])) &&
  levels.every((level) => {
    const [id, otherId] = level === 'year' ? [] : [one[`${level}Id`], other[`${level}Id`]];
    return id && otherId ? id === otherId : isSameText(one[level], other[level]);
  });

const isDrivenAlike = (one: Vehicle, other: Vehicle): boolean =>
  one.transmission === other.transmission && one.drivetrain === other.drivetrain;

/** A plate or VIN that was only typed is no description: its own field still shows it. */
const descriptionOf = (begun: Vehicle): Vehicle => (begun.year || begun.make || begun.model ? begun : {});

/** The step that asks for the vehicle. It is for visitors, and for customers without saved vehicles. */
@Component({
  selector: 'app-new-vehicle-step',
  imports: [LinkVehicleNoticeComponent, NewVehicleV2Component],
  template: `
    <app-link-vehicle-notice />
    <app-new-vehicle-v2
      [data]="data()"
      [(entered)]="entered"
      [(saidAboutCars)]="answers.saidAboutCars"
      [intentToBookServices]="answers.isSingleService()"
      (submitted)="flow.completeStep()"
    />
  `,
})
export class NewVehicleStepComponent extends BookingStep {
  private readonly userService = inject(UserService);
  private readonly garage = inject(GarageService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly cart = inject(JobRequestService);
  private readonly link = inject(LinkVehicleService);
  private readonly stepper = viewChild.required(NewVehicleV2Component);
  protected readonly flow = inject(BookingFlow);
  protected readonly answers = inject(BookingAnswers);

  private readonly begun = this.answers.picked('vehicle')();
  /** The form keeps its own state, and begins with this. */
  protected readonly data = signal(this.begun ? descriptionOf(this.begun) : this.cart.jobRequest().vehicle);
  /** The vehicle that the form showed when it was last saved, or when the customer decided against it. */
  private readonly settled = signal<Vehicle | null>(null);

  protected readonly entered = this.answers.answer(
    'vehicle identifier',
    emptyIdentifier(this.userService.getCurrentUserData()),
  );

  constructor() {
    super();
    effect(() => {
      // A vehicle that a link has named may come late. It replaces nothing that the customer has entered.
      if (this.link.isLookingUp()) return;
      untracked(() => {
        if (!this.answers.picked('vehicle')()) this.data.set(this.cart.jobRequest().vehicle);
      });
    });
    copyIntoPick('vehicle', () => {
      const shown = this.stepper().draft();
      const { vehicle: booked } = this.cart.jobRequest();
      const isBooked =
        isSameVehicle(shown, booked) &&
        isDrivenAlike(shown, booked) &&
        // The backend has some mileages as texts that are no numbers. The form shows no number for them either.
        Object.is(shown.mileage, Number(booked.mileage || 0));
      return isBooked || JSON.stringify(shown) === JSON.stringify(this.settled()) ? null : shown;
    });
  }

  override readonly ready = computed(() => !this.link.isLookingUp() || !!this.answers.picked('vehicle')());

  override back(): boolean {
    return this.stepper().back();
  }

  async complete(): Promise<StepOutcome> {
    const shown = this.stepper().draft();
    const chosen = await this.stepper().next();
    if (!chosen) return false;
    const { vehicle: described } = chosen;
    const { vehicle: booked } = this.cart.jobRequest();
    const isBooked = !!booked.id && isSameVehicle(described, booked);
    const isSaved = isBooked && isDrivenAlike(described, booked);
    const outcome = isSaved ? done({ ...booked, mileage: described.mileage }) : await this.save(chosen);
    if (outcome.is !== 'done') return reasonFor(outcome, genericError);
    const { answer: vehicle } = outcome;
    // If the customer prefers to keep the former vehicle, the booking continues with that one.
    if (isBooked) this.bookedVehicle.renew(vehicle, { id: booked.id, mileage: described.mileage });
    else await this.bookedVehicle.choose(vehicle);
    this.settled.set(shown);
    this.answers.settle('vehicle');
    return true;
  }

  /** A first call may only lead to the page with the details. These are known, so the second call completes the step. */
  override async saveChange(): Promise<StepOutcome> {
    const outcome = await this.complete();
    return outcome === false && this.stepper().isIdentified() ? this.complete() : outcome;
  }

  private async save(chosen: ChosenVehicle): Promise<Outcome<Vehicle>> {
    if (this.flow.signedIn()) return this.garage.save(chosen, COMPONENT);
    const { prospectId } = this.userService.getCurrentUserData();
    const reply = await answerOf(this.userService.newVehicle({ ...chosen.vehicle, prospectId }, COMPONENT));
    return reply?.vehicle ? done(reply.vehicle) : failed();
  }
}
