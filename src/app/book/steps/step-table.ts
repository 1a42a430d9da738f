/*
 * Holds the fixed settings of every booking step in one table, keyed by step name.
 * StepCardComponent looks up its step here to get the title and the buttons. The table contains
 * plain data only: which code a step runs is decided elsewhere, by the step loaders under the same
 * names.
 */
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { faCalendarDays } from '@fortawesome/free-solid-svg-icons/faCalendarDays';
import { faCar } from '@fortawesome/free-solid-svg-icons/faCar';
import { faCheck } from '@fortawesome/free-solid-svg-icons/faCheck';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';
import { faLocationDot } from '@fortawesome/free-solid-svg-icons/faLocationDot';
import { faUser } from '@fortawesome/free-solid-svg-icons/faUser';
import { faUserCheck } from '@fortawesome/free-solid-svg-icons/faUserCheck';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import type { WaitingType } from '../../shared/waiting-text/waiting-text.component';
import type { StepName } from './step-names';

/** A button under a step, by its caption. */
export type StepButton = 'Back' | 'Photo' | 'Next' | 'Book Appointment' | 'Submit for Approval';

/**
 * Everything here is the same for all customers and bookings. What depends on the cart, such as
 * the caption for a custom quote, is worked out by the card.
 */
export interface StepConfig {
  readonly displayText: string;
  readonly icon: IconDefinition;
  /**
   * False for zip, add_ons and approval, which are steps of the flow nevertheless.
   */
  readonly showBreadcrumb: boolean;
  /**
   * The captions double as keys: StepCardComponent compares them with 'Next' to rename that
   * button, so changing a caption means changing the comparison as well.
   */
  readonly buttons: readonly StepButton[];
  /** What the page says while the step is being completed. */
  readonly waitingType: WaitingType;
  /** The step shows the whole booking, in cards of its own. */
  readonly isReview?: boolean;
}

/**
 * The Record type demands an entry for each StepName, so a new name doesn't compile until it is
 * described here. Only zip and confirm have no "Back" button, only services offers "Photo", and
 * only confirm is a review.
 */
export const stepTable: Readonly<Record<StepName, StepConfig>> = {
  zip: {
    displayText: 'Zip',
    icon: faLocationDot,
    showBreadcrumb: false,
    buttons: ['Next'],
    waitingType: 'submittingZip',
  },
  vehicle: {
    displayText: 'Vehicle',
    icon: faCar,
    showBreadcrumb: true,
    buttons: ['Back', 'Next'],
    waitingType: 'submittingVehicle',
  },
  services: {
    displayText: 'Services',
    icon: faWrench,
    showBreadcrumb: true,
    buttons: ['Back', 'Photo', 'Next'],
    waitingType: 'submittingServices',
  },
  add_ons: {
    displayText: 'Add ons',
    icon: faWrench,
    showBreadcrumb: false,
    buttons: ['Back', 'Next'],
    waitingType: 'submittingAddOns',
  },
  location: {
    displayText: 'Location',
    icon: faHouse,
    showBreadcrumb: true,
    buttons: ['Back', 'Next'],
    waitingType: 'submittingLocation',
  },
  schedule: {
    displayText: 'Schedule',
    icon: faCalendarDays,
    showBreadcrumb: true,
    buttons: ['Back', 'Next'],
    waitingType: 'submittingDateTime',
  },
  payment: {
    displayText: 'Payment',
    icon: faCreditCard,
    showBreadcrumb: true,
    buttons: ['Back', 'Next'],
    waitingType: 'submittingPayment',
  },
  create_account: {
    displayText: 'Contact Details',
    icon: faUser,
    showBreadcrumb: true,
    buttons: ['Back', 'Next'],
    waitingType: 'default',
  },
  confirm: {
    displayText: 'Confirm',
    icon: faCheck,
    showBreadcrumb: true,
    buttons: ['Book Appointment'],
    waitingType: 'createJobRequest',
    isReview: true,
  },
  approval: {
    displayText: 'Quote Approval',
    icon: faUserCheck,
    showBreadcrumb: false,
    buttons: ['Back', 'Submit for Approval'],
    waitingType: 'submittingApproval',
  },
};
