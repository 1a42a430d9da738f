import { Injectable, signal } from '@angular/core';
import type { ProcessedPhoto } from '../../core/records/photo';
import type { NewCard } from '../../shared/payment/new-card';
import { emptyContact } from '../create-account/contact';
import type { NewAccount } from '../create-account/new-account';

/**
 * What a customer enters on the way that is no part of the job request. Every page that books provides one, so it
 * lives as long as the page.
 */
@Injectable()
export class BookingVisit {
  /** The last zip code that turned out to lie outside the service area. */
  readonly unservedZip = signal<string | null>(null);
  /** Uploaded once the booking exists. */
  readonly photos = signal<readonly ProcessedPhoto[]>([]);
  /** What was answered about services, so that it is there when one is opened again. */
  readonly serviceAnswers = new Map<string, unknown>();
  /** The technician whom the customer asks for: the job request holds only the id. */
  readonly technicianName = signal('');
  /** What visitors say about themselves. Their name may come with the card. */
  readonly contact = signal(emptyContact);
  /** A visitor's card, until there is an account that it can be kept for. */
  readonly newCard = signal<NewCard | null>(null);
  /** The account that a visitor opens on the way, as far as it has come. */
  newAccount: NewAccount = { email: '' };
  /** The page books the one service of a landing page. */
  readonly isSingleService = signal(false);
  /** That service's product, when the link names one. */
  readonly singleProductId = signal<number | null>(null);
  /** The account was made for this booking. */
  readonly isNewUser = signal(false);
}
