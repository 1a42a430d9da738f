import { Injectable, signal, WritableSignal } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { UserData } from '../../core/records/user-data';
import type { Vehicle } from '../../core/records/vehicle';
import type { NewCard } from '../../shared/payment/new-card';
import { emptyContact } from '../create-account/contact-details';
import type { StepName } from './step-names';

export type Drafts = Readonly<Partial<Record<StepName, unknown>>>;

/** Undefined removes the draft of a step. */
export function withDraft(drafts: Drafts, step: StepName, draft: unknown): Drafts {
  const { [step]: _, ...others } = drafts;
  return draft === undefined ? others : { ...others, [step]: draft };
}

/** All answers that were given on one page, by their names. */
export type Told = Readonly<Record<string, unknown>>;

/**
 * What a customer tells us while booking that is not part of the job request. Each booking page provides its own
 * instance. Answers that are created with `told` survive a reload and a sign-in without any further code. They are
 * stored in the browser in the meantime, so never use it for cards or passwords.
 */
@Injectable()
export class BookingVisit {
  private readonly answers = new Map<string, WritableSignal<unknown>>();

  /** Which steps were done here. One that a refusal has named is open until it is completed again. */
  readonly outcomes = this.told<Readonly<Partial<Record<StepName, boolean>>>>('outcomes', {});
  /** What has been entered on steps that were left, and is not in the job request. Such a step is not complete. */
  readonly drafts = this.told<Drafts>('drafts', {});
  /** The last zip code that turned out to lie outside the service area. */
  readonly unservedZip = this.told<string | null>('unserved zip', null);
  /** Uploaded once the booking exists. */
  readonly photos = this.told<readonly ProcessedPhoto[]>('photos', []);
  /** What the customer has said about the vehicle. Its record may say something else, and be replaced meanwhile. */
  readonly vehicleAnswers = this.told<Vehicle>('vehicle answers', {});
  /** The technician whom the customer asks for: the job request holds only the id. */
  readonly technicianName = this.told('technician', '');
  /** The name on the visitor's card. The contact details begin with it. */
  readonly cardholder = this.told('cardholder', '');
  /** A visitor's contact details. */
  readonly contact = this.told('contact', emptyContact);
  /** The partner whose customer the visitor is, according to a link. */
  readonly partner = this.told<Pick<UserData, 'partnerId' | 'customerType'>>('partner', {});
  /** The landing page that the booking came through. */
  readonly landingPage = this.told<LandingPageDetail | null>('landing page', null);
  /** The product of a landing page's one service, when the link names one. */
  readonly singleProductId = this.told<number | null>('single product', null);
  /** The account was made for this booking. */
  readonly isNewUser = this.told('new user', false);

  /** A visitor's card, which is saved once there is an account. */
  readonly newCard = signal<NewCard | null>(null);
  /** The page books the one service of a landing page. */
  readonly isSingleService = signal(false);

  /** An answer that can be the model of a form. Calls with the same name return the same signal. */
  told<Answer>(name: string, initial: Answer): WritableSignal<Answer> {
    const answer = this.answers.get(name) ?? signal<unknown>(initial);
    this.answers.set(name, answer);
    return answer as WritableSignal<Answer>;
  }

  /** An answer about a service, by the vehicle that the service is for. */
  answerAbout<Answer>(vehicleId: number | undefined, service: string | undefined, initial: Answer) {
    return this.told(`${vehicleId} ${service}`, initial);
  }

  /** The vehicle has got another id. */
  moveAnswers(formerId: number | undefined, id: number | undefined): void {
    const former = `${formerId} `;
    for (const [name, answer] of [...this.answers])
      if (formerId !== id && name.startsWith(former))
        this.answerAbout<unknown>(id, name.slice(former.length), null).set(answer());
  }

  /** What was entered on a step that was left before it was complete. */
  draftOf<Draft>(step: StepName): Draft | undefined {
    return this.drafts()[step] as Draft | undefined;
  }

  setDraft(step: StepName, draft: unknown): void {
    this.drafts.update((drafts) => withDraft(drafts, step, draft));
  }

  /** With the drafts as they are now. */
  describe(drafts: Drafts): Told {
    return { ...Object.fromEntries([...this.answers].map(([name, answer]) => [name, answer()])), drafts };
  }

  restore(told: Told): void {
    for (const [name, answer] of Object.entries(told)) this.told(name, answer).set(answer);
  }
}
