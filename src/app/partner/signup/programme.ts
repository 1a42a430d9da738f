import { InjectionToken } from '@angular/core';
import type { Terms } from '../membership/membership-summary';

/** What differs between the partner programmes on the pages that they share. */
export interface Programme {
  readonly name: 'Prevalo' | 'Maintenance';
  /** Where its pages are. */
  readonly address: '/prevalo/partner' | '/maintenance/partner';
  readonly terms: Terms;
  /** What stands between a price and the time that it covers. */
  readonly per: string;
  /** The regular price is shown beside the broker's. */
  readonly showsSaving: boolean;
  /** How the log names the broker's page, the enrolment and the requests of an enrolment. */
  readonly log: Readonly<Record<'welcome' | 'zip' | 'signup' | 'created' | 'component', string>>;
  /** The check of whether we come to the visitor. */
  readonly serviceArea: Readonly<Record<'component' | 'question' | 'stateMissing', string>>;
  /** What they tick whose address is not known, if not what everybody does. */
  readonly addressStatement?: string;
  /** The broker's people have paid already, so no card is taken. */
  readonly isPrepaid: boolean;
}

/** Provided by the route of its pages. */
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
