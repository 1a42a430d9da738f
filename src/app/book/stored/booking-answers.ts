import { Injectable, signal, WritableSignal } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import type { Location } from '../../core/records/location';
import type { ProcessedPhoto } from '../../core/records/photo';
import { marksOf, SaidAboutCars } from '../../core/records/same-car';
import type { ServiceItem } from '../../core/records/service-item';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { NewCard } from '../../shared/payment/new-card';
import { emptyContact } from '../steps/create-account/contact-details';
import type { StepName } from '../steps/step-names';

/** What a customer can pick on each step. Never add a card or a password: the browser stores the picks. */
export interface Picks {
  readonly zip: string;
  /** A saved vehicle by its id, or the description of another one. */
  readonly vehicle: Vehicle;
  /** The service of a landing page. The record is empty while an answer is missing. */
  readonly services: ServiceItem;
  readonly location: Location;
  readonly schedule: PickedTime;
  /** A saved payment method. */
  readonly payment: { readonly id: number };
}
export type PickStep = keyof Picks;

/** What is missing here has not been picked. */
export interface PickedTime {
  /** Null for the first free time. */
  readonly time?: number | null;
  /** 0 for all technicians. */
  readonly technicianId?: number;
  readonly flexible?: boolean;
}

/** All answers that a customer has given on one page. */
export type AnswersByName = Readonly<Record<string, unknown>>;

/**
 * The customer's answers that are not part of the job request. Each booking page provides its own instance. Answers that
 * are created with `answer` survive a reload and a sign-in without any further code. The browser stores them in the
 * meantime, so never use it for cards or passwords.
 */
@Injectable()
export class BookingAnswers {
  private readonly byName = new Map<string, WritableSignal<unknown>>();

  /** Which steps the customer has completed here. False for a step that the backend has refused. */
  readonly outcomes = this.answer<Readonly<Partial<Record<StepName, boolean>>>>('outcomes', {});
  /** The last zip code that turned out to lie outside the service area. */
  readonly unservedZip = this.answer<string | null>('unserved zip', null);
  /** The photos are uploaded once the backend has taken the booking. */
  readonly photos = this.answer<readonly ProcessedPhoto[]>('photos', []);
  /** What the customer has said about each car. Its record may say something else, and be replaced meanwhile. */
  readonly saidAboutCars = this.answer<SaidAboutCars>('said about cars', {});
  /** The technician whom the customer asks for: the job request holds only the id. */
  readonly technicianName = this.answer('technician', '');
  /** The name on the visitor's card. The contact details begin with it. */
  readonly cardholder = this.answer('cardholder', '');
  /** A visitor's contact details. */
  readonly contact = this.answer('contact', emptyContact);
  /** The partner whose customer the visitor is, according to a link. */
  readonly partner = this.answer<Pick<UserData, 'partnerId' | 'customerType'>>('partner', {});
  /** The landing page that the booking came through. */
  readonly landingPage = this.answer<LandingPageDetail | null>('landing page', null);
  /** The product of a landing page's one service, when the link names one. */
  readonly singleProductId = this.answer<number | null>('single product', null);
  /** The customer has opened the account while booking. */
  readonly isNewUser = this.answer('new user', false);

  /** A visitor's card, which is saved once there is an account. */
  readonly newCard = signal<NewCard | null>(null);
  /** The page books the one service of a landing page. */
  readonly isSingleService = signal(false);

  /** An answer that can be the model of a form. Calls with the same name return the same signal. */
  answer<Answer>(name: string, initial: Answer): WritableSignal<Answer> {
    const answer = this.byName.get(name) ?? signal<unknown>(initial);
    this.byName.set(name, answer);
    return answer as WritableSignal<Answer>;
  }

  /**
   * What was picked on a step since the cart last took it. Null means that the cart's value counts.
   */
  picked<Step extends PickStep>(step: Step): WritableSignal<Picks[Step] | null> {
    return this.answer<Picks[Step] | null>(`picked ${step}`, null);
  }

  /** To be called at the moment when the cart takes what was picked on a step: its own value counts from then on. */
  settle(step: PickStep): void {
    this.picked(step).set(null);
    this.outcomes.update((outcomes) => ({ ...outcomes, [step]: true }));
  }

  hasPick(step: StepName): boolean {
    return this.picked(step as PickStep)() !== null;
  }

  /** An answer that only counts for this vehicle. */
  answerAbout<Answer>(vehicle: Vehicle, subject: string | undefined, initial: Answer) {
    return this.answer(`${nameOf(vehicle)} ${subject}`, initial);
  }

  /** Moves the answers about a vehicle whose record was replaced, and may have got another id. */
  moveAnswers(former: Vehicle, vehicle: Vehicle): void {
    const formerName = `${nameOf(former)} `;
    for (const [name, answer] of [...this.byName])
      if (nameOf(former) !== nameOf(vehicle) && name.startsWith(formerName))
        this.answerAbout<unknown>(vehicle, name.slice(formerName.length), null).set(answer());
  }

  /** Returns all answers for `restore`. */
  describe(): AnswersByName {
    return Object.fromEntries([...this.byName].map(([name, answer]) => [name, answer()]));
  }

  restore(answers: AnswersByName): void {
    for (const [name, answer] of Object.entries(answers)) this.answer(name, answer).set(answer);
  }
}

/** The id of a car changes when it is entered again, or when a visitor signs in. */
const nameOf = (vehicle: Vehicle): string => marksOf(vehicle)[0] ?? String(vehicle.id);
