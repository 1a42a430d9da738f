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
import type { StepError } from '../steps/booking-step';
import { BookingAnswers, Drafts, AnswersByName } from './booking-answers';
import { JobRequestService, CartRecord } from '../cart/job-request.service';
import { BookingPaymentService } from '../steps/payment/booking-payment.service';
import { BookedVehicleService } from '../steps/vehicle/booked-vehicle.service';

const COMPONENT = 'single-service-flow';

/**
 * All that a booking consists of. A booking page is restored from it after a reload, after the login page, and when a
 * visitor signs in on the page itself.
 */
export interface BookingRecord {
  /** 0 for a visitor. */
  readonly userId: number;
  readonly cart: CartRecord;
  /** The customer's answers. Former releases have stored records with this name. */
  readonly told: AnswersByName;
  /** What is known of a visitor, such as the zip code. A customer's own record is loaded again. */
  readonly visitor: UserData;
  /** A visitor's card. It must never be stored. */
  readonly card: NewCard | null;
}

/** Makes a record of the open page's booking, and restores the page from one. */
@Injectable()
export class BookingRecorder {
  private readonly cart = inject(JobRequestService);
  private readonly answers = inject(BookingAnswers);
  private readonly authService = inject(AuthService);
  private readonly userService = inject(UserService);
  private readonly savedPlaces = inject(SavedPlaces);
  private readonly garage = inject(GarageService);
  private readonly bookedVehicle = inject(BookedVehicleService);
  private readonly payment = inject(BookingPaymentService);

  describe(userId: number, drafts: Drafts): BookingRecord {
    const visitor = userId ? {} : this.userService.user();
    const told = this.answers.describe(drafts);
    return { userId, cart: this.cart.describe(), told, visitor, card: this.answers.newCard() };
  }

  /** Runs before the first step opens, so that the right one does. */
  restore({ cart, told, visitor, card }: BookingRecord): void {
    this.answers.restore(told);
    this.answers.newCard.set(card);
    this.cart.restore(cart);
    if (!this.authService.loggedIn()) this.userService.updateUntilReload(visitor);
  }

  /**
   * Does what needs the backend. If a visitor has signed in, it saves their card, vehicle and place with the account.
   * Answers why the card could not be saved, or null.
   */
  async complete({ userId }: BookingRecord, customerIsKnown: Promise<void>): Promise<StepError | null> {
    let failure: StepError | null = null;
    const photos = Promise.all(this.answers.photos().map(withFile)).catch(() => []);
    if (!userId && this.authService.loggedIn()) {
      await customerIsKnown;
      [failure] = await Promise.all([this.ownCard(), this.ownVehicle(), this.ownLocation()]);
    }
    await this.cart.refreshPrice();
    this.answers.photos.set(await photos);
    return failure;
  }

  private async ownCard(): Promise<StepError | null> {
    const card = this.answers.newCard();
    // The gateway's token can be used only once.
    this.answers.newCard.set(null);
    return card && this.payment.addPaymentMethod(card);
  }

  private async ownVehicle(): Promise<void> {
    const { vehicle } = this.cart.jobRequest();
    const entered = vehicle.id ? vehicle : (this.answers.draftOf<Vehicle>('vehicle') ?? {});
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
    if (!vehicle.id) this.answers.setDraft('vehicle', undefined);
  }

  private async ownLocation(): Promise<void> {
    const { location } = this.cart.jobRequest();
    const entered = location.id ? location : (this.answers.draftOf<Location>('location') ?? {});
    const known = this.userService.user().locations?.find((one) => isSamePlace(one, entered));
    if (!known && !location.id) return;
    const own = known ? withDetails(known, entered) : await this.saveLocation(location);
    // If the place could not be saved, its step asks for it again.
    this.cart.setLocation(own ?? {});
    if (!location.id) this.answers.setDraft('location', undefined);
    this.cart.setTimesLocationId(own?.id);
  }

  private async saveLocation({ id: _, ...address }: Location): Promise<Location | undefined> {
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

/** After a reload a photo has lost its file. Its address still contains the picture. */
async function withFile(photo: ProcessedPhoto): Promise<ProcessedPhoto> {
  return photo.file instanceof Blob ? photo : { ...photo, file: await (await fetch(photo.url)).blob() };
}
