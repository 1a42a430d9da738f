/*
 * Checks which steps a booking has, which one comes next, and which one a fragment in the address
 * may open. Two sets of facts, for a visitor and for a signed-in customer, serve as a base, and
 * each case changes only what it is about. The functions under test are pure, so no setup is
 * needed.
 */
import { emptyJobRequest, JobRequestDraft } from '../cart/job-request-draft';
import { bookingStepToOpen, FlowFacts, flowSteps, nextStep } from './flow-steps';
import type { StepName } from './step-names';

/**
 * Has chosen nothing yet. Its route holds every step except approval, which flowSteps adds by
 * itself.
 */
const visitor: FlowFacts = {
  route: [
    'zip',
    'vehicle',
    'services',
    'add_ons',
    'location',
    'schedule',
    'payment',
    'create_account',
    'confirm',
  ],
  signedIn: false,
  outOfArea: false,
  takesPayment: true,
  isCustomQuote: false,
  approvalRequired: false,
  jobRequest: emptyJobRequest,
  isZipKnown: false,
  requiresTime: true,
  outcomes: {},
  unfinished: [],
  hasNewCard: false,
};

/**
 * The route differs in order too: location comes before services. flowSteps keeps the order of the
 * route it is given.
 */
const customer: FlowFacts = {
  ...visitor,
  route: ['vehicle', 'location', 'services', 'add_ons', 'schedule', 'payment', 'confirm'],
  signedIn: true,
};

/**
 * Enough to complete the vehicle and services steps, so for a customer the location is the first
 * gap.
 */
const chosen: JobRequestDraft = {
  ...emptyJobRequest,
  vehicle: { id: 1 },
  services: [{ serviceCode: 5, checked: true }],
};

/**
 * Joined into one string, so that a case checks both the selection and the order.
 */
const namesOf = (facts: FlowFacts) =>
  flowSteps(facts)
    .map(({ name }) => name)
    .join(' ');

describe('flowSteps', () => {
  // Signing in midway only removes zip and create_account, and the visitor's order stays. In the
  // last case the custom quote is looked at before the approval, so no approval step is added.
  it.each<[string, FlowFacts, string]>([
    ['a visitor', visitor, 'zip vehicle services add_ons location schedule payment create_account confirm'],
    ['a customer', customer, 'vehicle location services add_ons schedule payment confirm'],
    [
      'a visitor who has opened an account while booking',
      { ...visitor, signedIn: true },
      'vehicle services add_ons location schedule payment confirm',
    ],
    [
      'a customer who pays after the job',
      { ...customer, takesPayment: false },
      'vehicle location services add_ons schedule confirm',
    ],
    [
      'a used-car inspection',
      { ...customer, requiresTime: false },
      'vehicle location services add_ons payment confirm',
    ],
    ['a place that is not served', { ...visitor, outOfArea: true }, 'zip vehicle services'],
    ["a visitor's custom quote", { ...visitor, isCustomQuote: true }, 'zip vehicle services create_account'],
    ["a customer's custom quote", { ...customer, isCustomQuote: true }, 'vehicle services'],
    ['an approval', { ...customer, approvalRequired: true }, 'vehicle services approval'],
    [
      'a custom quote that also needs an approval',
      { ...customer, isCustomQuote: true, approvalRequired: true },
      'vehicle services',
    ],
  ])('for %s', (_, facts, expected) => expect(namesOf(facts)).toBe(expected));

  // Each case names the first incomplete step. A vehicle without an id and a service that is not
  // checked don't count as chosen. A refused outcome or an unfinished pick reopens the location
  // although the cart holds one. In the custom quote both steps are complete, so the last one,
  // services, is returned.
  it.each<[StepName, FlowFacts]>([
    ['zip', visitor],
    ['vehicle', { ...visitor, outcomes: { zip: true } }],
    ['vehicle', { ...visitor, isZipKnown: true }],
    ['vehicle', customer],
    ['vehicle', { ...customer, jobRequest: { ...emptyJobRequest, vehicle: { make: 'Honda' } } }],
    [
      'services',
      { ...customer, jobRequest: { ...chosen, location: { id: 2 }, services: [{ serviceCode: 5 }] } },
    ],
    ['location', { ...customer, jobRequest: chosen }],
    ['add_ons', { ...customer, jobRequest: { ...chosen, location: { id: 2 } } }],
    [
      'location',
      {
        ...customer,
        jobRequest: { ...chosen, location: { id: 2 } },
        outcomes: { location: false },
      },
    ],
    ['location', { ...customer, jobRequest: { ...chosen, location: { id: 2 } }, unfinished: ['location'] }],
    ['services', { ...customer, isCustomQuote: true, jobRequest: chosen }],
    ['approval', { ...customer, approvalRequired: true, jobRequest: chosen }],
  ])('goes on to %s', (expected, facts) => expect(nextStep(flowSteps(facts))).toBe(expected));
});

describe('bookingStepToOpen', () => {
  // Vehicle, location and services are complete here. No outcome is recorded for add_ons, which
  // makes it the first incomplete step.
  const steps = flowSteps({ ...customer, jobRequest: { ...chosen, location: { id: 2 } } });

  // The fragment payment is in the list, but add_ons before it is incomplete, so add_ons opens.
  // The step create_account is missing from a customer's list, so it is treated like an unknown
  // fragment.
  it.each([
    ['the first step that is not complete if the address has no fragment', null, 'add_ons'],
    ['a complete step if the fragment names it', 'vehicle', 'vehicle'],
    ['no step that others come before', 'payment', 'add_ons'],
    ['no step of another list', 'create_account', 'add_ons'],
    ['nothing that is no step', 'cart', 'add_ons'],
  ])('opens %s', (_, fragment, expected) => expect(bookingStepToOpen(steps, fragment)).toBe(expected));
});
