import { Injectable, signal, WritableSignal } from '@angular/core';
import type { LandingPageDetail } from '../../core/records/landing-page-detail';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { UserData } from '../../core/records/user-data';
import type { NewCard } from '../../shared/payment/new-card';
import { emptyContact } from '../create-account/contact';
import type { StepName } from './step-names';

/** All that was told on one page, by its name. */
export type Told = Readonly<Record<string, unknown>>;

/**
 * What a customer tells on the way that is no part of the job request. Every page that books provides one.
 *
 * Whatever comes from `told` is there again after a reload, and after the customer has signed in: it takes no more to
 * keep something. It lies in the browser meanwhile, so cards and passwords never do.
 */
@Injectable()
export class BookingVisit {
  private readonly answers = new Map<string, WritableSignal<unknown>>();

  /** Which steps were done here. One that a refusal has named is open until it is completed again. */
  readonly outcomes = this.told<Readonly<Partial<Record<StepName, boolean>>>>('outcomes', {});
  /** What is being entered on steps. Once one is done the job request has it. */
  readonly drafts = this.told<Readonly<Partial<Record<StepName, unknown>>>>('drafts', {});
  /** The last zip code that turned out to lie outside the service area. */
  readonly unservedZip = this.told<string | null>('unserved zip', null);
  /** Uploaded once the booking exists. */
  readonly photos = this.told<readonly ProcessedPhoto[]>('photos', []);
  /** The technician whom the customer asks for: the job request holds only the id. */
  readonly technicianName = this.told('technician', '');
  /** What visitors say about themselves. Their name may come with the card. */
  readonly contact = this.told('contact', emptyContact);
  /** Whose customer a link has said it is. */
  readonly partner = this.told<Pick<UserData, 'partnerId' | 'customerType'>>('partner', {});
  /** The landing page that the booking came through. */
  readonly landingPage = this.told<LandingPageDetail | null>('landing page', null);
  /** The product of a landing page's one service, when the link names one. */
  readonly singleProductId = this.told<number | null>('single product', null);
  /** The account was made for this booking. */
  readonly isNewUser = this.told('new user', false);

  /** A visitor's card, until there is an account that it can be kept for. */
  readonly newCard = signal<NewCard | null>(null);
  /** The page books the one service of a landing page. */
  readonly isSingleService = signal(false);

  /** An answer that a form can take as its model. Whoever asks for the same name again finds it as it is. */
  told<Answer>(name: string, initial: Answer): WritableSignal<Answer> {
    const answer = this.answers.get(name) ?? signal<unknown>(initial);
    this.answers.set(name, answer);
    return answer as WritableSignal<Answer>;
  }

  /** What was being entered on a step that was left before it was done. */
  draftOf<Draft>(step: StepName): Draft | undefined {
    return this.drafts()[step] as Draft | undefined;
  }

  describe(): Told {
    return Object.fromEntries([...this.answers].map(([name, answer]) => [name, answer()]));
  }

  restore(told: Told): void {
    for (const [name, answer] of Object.entries(told)) this.told(name, answer).set(answer);
  }
}
