import { Injectable, signal } from '@angular/core';
import type { ProcessedPhoto } from '../../core/records/photo';

/** A card that the payment gateway has taken, as one word that stands for it. */
export interface NewCard {
  readonly nonce: string;
  readonly cardholderName: string;
}

/**
 * What a customer enters on the way that is no part of the job request. Every page that books provides one, so it
 * lives as long as the page.
 */
@Injectable()
export class BookingVisit {
  /** Uploaded once the booking exists. */
  readonly photos = signal<readonly ProcessedPhoto[]>([]);
  /** What was answered about services, so that it is there when one is opened again. */
  readonly serviceAnswers = new Map<string, unknown>();
  /** The customer's full name: the step that asks for it later has it already. */
  readonly fullName = signal('');
  /** The technician whom the customer asks for: the job request holds only the id. */
  readonly technicianName = signal('');
  /** A visitor's card, until there is an account that it can be kept for. */
  readonly newCard = signal<NewCard | null>(null);
  /** The account was made for this booking. */
  readonly isNewUser = signal(false);
}
