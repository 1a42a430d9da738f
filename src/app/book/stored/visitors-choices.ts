import { inject, Injectable } from '@angular/core';
import type { Location } from '../../core/records/location';
import { isSameCar } from '../../core/records/same-car';
import { isSamePlace } from '../../core/records/same-place';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import { GarageService } from '../../shared/vehicle/garage.service';
import { JobRequestService } from '../cart/job-request.service';
import type { StepError } from '../steps/booking-step';
import { BookingPaymentService } from '../steps/payment/booking-payment.service';
import { BookedVehicleService } from '../steps/vehicle/booked-vehicle.service';
import { BookingAnswers } from './booking-answers';

const COMPONENT = 'single-service-flow';

/** Saves the card, the vehicle and the place of a visitor who has signed in while booking with the customer's account. */
@Injectable()
export class VisitorsChoices {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly garage = inject(GarageService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly payment = inject(BookingPaymentService);

  /** Returns why the card could not be saved, or null. If anything else can't be saved, its step asks for it again. */
  async save(): Promise<StepError | null> {
    const [failure] = await Promise.all([this.saveCard(), this.saveVehicle(), this.saveLocation()]);
    return failure;
  }

  private async saveCard(): Promise<StepError | null> {
    const card = this.answers.newCard();
    // The gateway's token can be used only once.
    this.answers.newCard.set(null);
    return card && this.payment.addPaymentMethod(card);
  }

  private async saveVehicle(): Promise<void> {
    const { vehicle } = this.cart.jobRequest();
    const entered = vehicle.id ? vehicle : (this.answers.picked('vehicle')() ?? {});
    const { id: userId, vehicles } = this.userService.user();
    const known = vehicles?.find((one) => isSameCar(one, entered));
    // The visitor has not finished this step. It opens with what was entered.
    if (!known && !vehicle.id) return;
    const chosen = known
      ? { vehicle: { ...known, mileage: entered.mileage || known.mileage }, isNew: false }
      : { vehicle: { ...vehicle, userId }, isNew: true };
    const outcome = await this.garage.save(chosen, COMPONENT);
    if (outcome.is === 'done') this.bookedVehicle.renew(outcome.answer);
    else this.cart.setVehicle({});
    if (!vehicle.id) this.answers.picked('vehicle').set(null);
  }

  private async saveLocation(): Promise<void> {
    const { location } = this.cart.jobRequest();
    const entered = location.id ? location : (this.answers.picked('location')() ?? {});
    const known = this.userService.user().locations?.find((one) => isSamePlace(one, entered));
    if (!known && !location.id) return;
    const own = known ? withDetails(known, entered) : await this.addLocation(location);
    // If the place could not be saved, its step asks for it again.
    this.cart.setLocation(own ?? {});
    if (!location.id) this.answers.picked('location').set(null);
    this.cart.setTimesLocationId(own?.id);
  }

  private async addLocation({ id: _, ...address }: Location): Promise<Location | undefined> {
    const outcome = await this.savedPlaces.add(address, COMPONENT);
    const own = outcome.is === 'done' ? outcome.answer.address : undefined;
    if (own) this.userService.showLocation(own);
    return own;
  }
}

/** Each appointment can describe its place anew, unless colleagues share the place. */
const withDetails = (own: Location, { type, notes, keyDetails }: Location): Location =>
  own.shared
    ? own
    : {
        ...own,
        type: type || own.type,
        notes: notes || own.notes,
        keyDetails: keyDetails || own.keyDetails,
      };
