import { Injectable, signal, WritableSignal } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { NewCard } from '../../shared/payment/new-card';
import { emptyContact } from '../steps/create-account/contact-details';
import type { StepName } from '../steps/step-names';

export type Drafts = Readonly<Partial<Record<StepName, unknown>>>;

/** Replaces the draft of a step, or removes it if it is undefined. */
export function withDraft(drafts: Drafts, step: StepName, draft: unknown): Drafts {
  const { [step]: _, ...others } = drafts;
  return draft === undefined ? others : { ...others, [step]: draft };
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
  /** What the customer has entered on steps that are closed now, and the job request doesn't hold. */
  readonly drafts = this.answer<Drafts>('drafts', {});
  /** The last zip code that turned out to lie outside the service area. */
  readonly unservedZip = this.answer<string | null>('unserved zip', null);
  /** The photos are uploaded once the backend has taken the booking. */
  readonly photos = this.answer<readonly ProcessedPhoto[]>('photos', []);
  /** What the customer has said about the vehicle. Its record may say something else, and be replaced meanwhile. */
  readonly vehicleAnswers = this.answer<Vehicle>('vehicle answers', {});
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

  /** An answer about a service, by the vehicle that the service is for. */
  answerAbout<Answer>(vehicleId: number | undefined, service: string | undefined, initial: Answer) {
    return this.answer(`${vehicleId} ${service}`, initial);
  }

  /** Moves the answers about a vehicle that has got another id. */
  moveAnswers(formerId: number | undefined, id: number | undefined): void {
    const former = `${formerId} `;
    for (const [name, answer] of [...this.byName])
      if (formerId !== id && name.startsWith(former))
        this.answerAbout<unknown>(id, name.slice(former.length), null).set(answer());
  }

  draftOf<Draft>(step: StepName): Draft | undefined {
    return this.drafts()[step] as Draft | undefined;
  }

  setDraft(step: StepName, draft: unknown): void {
    this.drafts.update((drafts) => withDraft(drafts, step, draft));
  }

  /** Returns all answers for `restore`, with these drafts in place of the stored ones. */
  describe(drafts: Drafts): AnswersByName {
    return { ...Object.fromEntries([...this.byName].map(([name, answer]) => [name, answer()])), drafts };
  }

  restore(told: AnswersByName): void {
    for (const [name, answer] of Object.entries(told)) this.answer(name, answer).set(answer);
  }
}
