import { InjectionToken } from '@angular/core';
import type { Terms } from '../membership/membership-summary';

/** What differs between the partner programmes on the pages that they share. */
export interface Programme {
  readonly name: 'Prevalo' | 'Maintenance';
  /** The address under which its pages are. */
  readonly address: '/prevalo/partner' | '/maintenance/partner';
  readonly terms: Terms;
  /** The text between a price and the period that it covers. */
  readonly per: string;
  /** Whether the regular price is shown beside the broker's price. */
  readonly showsSaving: boolean;
  /** How the log names the broker's page, the enrolment and the requests of an enrolment. */
  readonly log: Readonly<Record<'welcome' | 'zip' | 'signup' | 'created' | 'component', string>>;
  /** What the check of the service area needs: its name in the log and its texts. */
  readonly serviceArea: Readonly<Record<'component' | 'question' | 'stateMissing', string>>;
  /** What a visitor confirms if their address is unknown. Without it, the dialog shows its usual sentence. */
  readonly addressStatement?: string;
  /** Whether the broker's customers have already paid, so that the form asks for no card. */
  readonly isPrepaid: boolean;
}

/** The programme of the present page. The page's route provides it. */
export const PROGRAMME = new InjectionToken<Programme>('partner programme');

export const prevalo: Programme = {
  name: 'Prevalo',
  address: '/prevalo/partner',
  terms: { 1: 'month', 12: 'year' },
  per: '/',
  showsSaving: true,
  log: {
    welcome: 'prevalo welcome',
    zip: 'prevalo partner',
    signup: 'prevalo signup',
    created: 'homara prevalo signup',
    component: 'signup',
  },
  serviceArea: {
    component: 'PrevaloWelcomeComponent',
    question: 'Check if your home is in our service area.',
    stateMissing: 'State is required',
  },
  isPrepaid: false,
};

export const maintenance: Programme = {
  name: 'Maintenance',
  address: '/maintenance/partner',
  terms: { 1: 'month', 12: '1 year', 24: '2 years', 36: '3 years' },
  per: ' for ',
  showsSaving: false,
  log: {
    welcome: 'maintenance welcome',
    zip: 'maintenance partner',
    signup: 'maintenance signup',
    created: 'maintenance signup',
    component: 'maintenance sign up',
  },
  serviceArea: {
    component: 'MaintenanceWelcomeComponent',
    question: 'Check if home/office is in our service area:',
    stateMissing: 'Please select a state',
  },
  addressStatement: 'I confirm that this is a valid address.',
  isPrepaid: true,
};
