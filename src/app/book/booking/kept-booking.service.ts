import { inject, Injectable } from '@angular/core';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { Location } from '../../core/records/location';
import { isSameCar } from '../../core/records/same-car';
import { isSamePlace } from '../../core/records/same-place';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import { AuthService } from '../../core/session/auth.service';
import { SavedPlaces } from '../../core/user/saved-places';
import { UserService } from '../../core/user/user.service';
import type { NewCard } from '../../shared/payment/new-card';
import { GarageService } from '../../shared/vehicle/garage.service';
import type { StepError } from '../flow/booking-step';
import { BookingVisit, Drafts, Told } from '../flow/booking-visit';
import { JobRequestService, KeptCart } from '../job-request.service';
import { BookingPaymentService } from '../payment/booking-payment.service';
import { BookedVehicleService } from '../vehicle/booked-vehicle.service';

const COMPONENT = 'single-service-flow';

/**
 * Everything that a booking consists of. It is the same that outlives a reload, the way to the login page, and a visitor
 * who signs in on the booking's own page.
 */
export interface BookingRecord {
  /** 0 for a visitor. */
  readonly userId: number;
  readonly cart: KeptCart;
  readonly told: Told;
  /** What is known of a visitor, such as the zip code. A customer's own record is loaded again. */
  readonly visitor: UserData;
  /** A visitor's card. It must never be stored. */
  readonly card: NewCard | null;
}

/** Describes the booking of the open page, and takes one up again there. */
@Injectable()
export class KeptBooking {
  private readonly cart = inject(JobRequestService);
  private readonly visit = inject(BookingVisit);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly garage = inject(GarageService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly payment = inject(BookingPaymentService);

  describe(userId: number, drafts: Drafts): BookingRecord {
    const visitor = userId ? {} : this.userService.user();
    const told = this.visit.describe(drafts);
    return { userId, cart: this.cart.keep(), told, visitor, card: this.visit.newCard() };
  }

  /** Done at once, so that the flow opens the step that follows from it. */
  restore({ cart, told, visitor, card }: BookingRecord): void {
    this.visit.restore(told);
    this.visit.newCard.set(card);
    this.cart.restore(cart);
    if (!this.authService.loggedIn()) this.userService.updateForThisVisit(visitor);
  }

  /**
   * What has to be asked for. Once the customer is known, what they entered as a visitor becomes their own. Answers why
   * their card could not be saved, if so.
   */
  async complete({ userId }: BookingRecord, customerIsKnown: Promise<void>): Promise<StepError | null> {
    let failure: StepError | null = null;
    const photos = Promise.all(this.visit.photos().map(withFile)).catch(() => []);
    if (!userId && this.authService.loggedIn()) {
      await customerIsKnown;
      [failure] = await Promise.all([this.ownCard(), this.ownVehicle(), this.ownLocation()]);
    }
    await this.cart.refreshPrice();
    this.visit.photos.set(await photos);
    return failure;
  }

  private async ownCard(): Promise<StepError | null> {
    const card = this.visit.newCard();
    // The gateway's token can be used only once.
    this.visit.newCard.set(null);
    return card && this.payment.addPaymentMethod(card);
  }

  private async ownVehicle(): Promise<void> {
    const { vehicle } = this.cart.jobRequest();
    const told = vehicle.id ? vehicle : (this.visit.draftOf<Vehicle>('vehicle') ?? {});
    const { id: userId, vehicles } = this.userService.user();
    const known = vehicles?.find((one) => isSameCar(one, told));
    // The step goes on with what was not finished.
    if (!known && !vehicle.id) return;
    const chosen = known
      ? { vehicle: { ...known, mileage: told.mileage || known.mileage }, isNew: false }
      : { vehicle: { ...vehicle, userId }, isNew: true };
    const outcome = await this.garage.take(chosen, COMPONENT);
    if (outcome.is === 'done') this.bookedVehicle.renew(outcome.answer);
    else this.cart.setVehicle({});
    if (!vehicle.id) this.visit.setDraft('vehicle', undefined);
  }

  private async ownLocation(): Promise<void> {
    const { location } = this.cart.jobRequest();
    const told = location.id ? location : (this.visit.draftOf<Location>('location') ?? {});
    const known = this.userService.user().locations?.find((one) => isSamePlace(one, told));
    if (!known && !location.id) return;
    const own = known ? withDetails(known, told) : await this.keepLocation(location);
    // One that could not be kept is asked for again.
    this.cart.setLocation(own ?? {});
    if (!location.id) this.visit.setDraft('location', undefined);
    this.cart.setTimesLocationId(own?.id);
  }

  private async keepLocation({ id: _, ...address }: Location): Promise<Location | undefined> {
    const outcome = await this.savedPlaces.add(address, COMPONENT);
    const own = outcome.is === 'done' ? outcome.answer.address : undefined;
    if (own) this.userService.keepLocation(own);
    return own;
  }
}

/** How to find the vehicle and its keys is said anew for each appointment, but not of a place that colleagues share. */
const withDetails = (own: Location, { type, notes, keyDetails }: Location): Location =>
  own.shared
    ? own
    : {
        ...own,
        type: type || own.type,
        notes: notes || own.notes,
        keyDetails: keyDetails || own.keyDetails,
      };

/** A photo that outlived a reload has nothing but its address, which is the picture itself. */
async function withFile(photo: ProcessedPhoto): Promise<ProcessedPhoto> {
  return photo.file instanceof Blob ? photo : { ...photo, file: await (await fetch(photo.url)).blob() };
}
