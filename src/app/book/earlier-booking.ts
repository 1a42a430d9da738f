import type { Router } from '@angular/router';
import { openConfirmDialog, WarningData } from '../shared/dialogs/confirm-dialog-content.component';
import type { VidadiModalService } from '../shared/modal/vidadi-modal.service';
import type { Rediscovery } from './booking-sender.service';

/** Where the customer finds what was booked. */
export type Destination = '/appointments' | '/quotes';

const earlierBookings: Readonly<Record<Exclude<Rediscovery, 'unknown'>, [Destination, WarningData, string]>> =
  {
    appointment: [
      '/appointments',
      {
        header: 'Your last booking was made.',
        message1: 'You can see and change it among your appointments.',
      },
      'See appointments',
    ],
    quote: [
      '/quotes',
      { header: 'Your last request has reached us.', message1: 'You can see it among your quotes.' },
      'See quotes',
    ],
  };

/**
 * Tells what has become of a booking that nobody had heard of any more. Answers whether the customer wants to book
 * another service.
 */
export async function tellOfEarlierBooking(
  modal: VidadiModalService,
  router: Router,
  earlier: Rediscovery | null,
): Promise<boolean> {
  if (!earlier || earlier === 'unknown') return true;
  const [destination, text, primary] = earlierBookings[earlier];
  const goesThere = await openConfirmDialog(modal, text, { primary, secondary: 'Book another service' });
  if (goesThere) await router.navigateByUrl(destination);
  return goesThere === false;
}
