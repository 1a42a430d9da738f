/*
 * Defines the headings of the booking dialog's steps and the order of its topics. A topic is what
 * has to be decided, a step is what is shown for it: 'newLocation' and 'newPayment' are steps
 * without being topics.
 */
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';

interface StepHeading {
  readonly name: string;
  readonly icon: IconDefinition;
}

export const BOOKER_STEPS = {
  location: { name: 'Location', icon: faHouse },
  newLocation: { name: 'New Location', icon: faHouse },
  schedule: { name: 'Schedule', icon: faCalendarDays },
  payment: { name: 'Payment', icon: faCreditCard },
  newPayment: { name: 'New Payment', icon: faCreditCard },
  confirm: { name: 'Confirm', icon: faCheck },
} as const satisfies Readonly<Record<string, StepHeading>>;

export type BookerStep = keyof typeof BOOKER_STEPS;

/**
 * What the customer has to decide. Place and payment method are chosen from the saved ones, or entered if there are
 * none.
 */
export type BookerTopic = 'location' | 'schedule' | 'payment' | 'confirm';

/**
 * `BookerComponent` moves by one index in this list, so its order is the order of the dialog.
 * Without payment, 'schedule' leads straight to 'confirm'.
 */
export function bookerTopics(paysWhileBooking: boolean): readonly BookerTopic[] {
  return paysWhileBooking
    ? ['location', 'schedule', 'payment', 'confirm']
    : ['location', 'schedule', 'confirm'];
}
