import { isEmpty } from '../../core/utilities/emptiness';
import type { JobRequestDraft } from '../cart/job-request-draft';
import type { StepName } from './step-names';

/** Everything that decides which steps a booking has, and which of them are complete. */
export interface FlowFacts {
  /** The steps of the address, in their order. */
  readonly route: readonly StepName[];
  readonly signedIn: boolean;
  readonly outOfArea: boolean;
  readonly takesPayment: boolean;
  readonly isCustomQuote: boolean;
  readonly approvalRequired: boolean;
  readonly jobRequest: JobRequestDraft;
  /** False for a partner's inspection of a used car, since the partner arranges the time. */
  readonly requiresTime: boolean;
  /** Whether the visitor has already said where the car is. */
  readonly isZipKnown: boolean;
  /** For each step whose main button was pressed: true if it is complete, and false if it was refused afterwards. */
  readonly outcomes: Readonly<Partial<Record<StepName, boolean>>>;
  /** The steps that were left with a pick which the job request doesn't hold yet. */
  readonly unfinished: readonly StepName[];
  /** Whether a visitor has entered a card, which is saved once there is an account. */
  readonly hasNewCard: boolean;
}

export interface FlowStep {
  readonly name: StepName;
  readonly complete: boolean;
}

const forVisitorsOnly: readonly StepName[] = ['zip', 'create_account'];

export function flowSteps(facts: FlowFacts): readonly FlowStep[] {
  return namesOf(facts)
    .filter((name) => !facts.signedIn || !forVisitorsOnly.includes(name))
    .map((name) => ({ name, complete: isComplete(name, facts) }));
}

function namesOf({ route, ...facts }: FlowFacts): readonly StepName[] {
  const only = (...kept: readonly StepName[]) => route.filter((name) => kept.includes(name));
  if (facts.outOfArea) return only('zip', 'vehicle', 'services');
  // Staff has to price the booking first, or somebody has to approve it. The customer chooses time, place and payment
  // later.
  if (facts.isCustomQuote) return only('zip', 'vehicle', 'services', 'create_account');
  if (facts.approvalRequired) return [...only('zip', 'vehicle', 'services'), 'approval'];
  return route.filter(
    (name) => (name !== 'payment' || facts.takesPayment) && (name !== 'schedule' || facts.requiresTime),
  );
}

function isComplete(name: StepName, facts: FlowFacts): boolean {
  const { signedIn, jobRequest, isZipKnown, hasNewCard } = facts;
  const isPassed = facts.outcomes[name];
  // What the cart holds for this step has been refused, or the customer has begun to change it.
  if (isPassed === false || facts.unfinished.includes(name)) return false;
  switch (name) {
    case 'zip':
      return isZipKnown || !!isPassed;
    case 'vehicle':
      return !!jobRequest.vehicle.id;
    case 'services':
      return jobRequest.services.some(({ checked }) => checked);
    case 'location':
      return !isEmpty(jobRequest.location);
    case 'schedule':
      return jobRequest.times.length > 0;
    case 'payment':
      return !!jobRequest.paymentMethod.id || (!signedIn && hasNewCard);
    default:
      return !!isPassed;
  }
}

/**
 * Returns the first step that is not complete, so that the customer misses none. If all are complete, it returns the
 * last one.
 */
export function nextStep(steps: readonly FlowStep[]): StepName {
  return (steps.find(({ complete }) => !complete) ?? steps[steps.length - 1]).name;
}

/** A step can be opened once everything before it is complete. */
export function isReachable(steps: readonly FlowStep[], name: StepName): boolean {
  const position = steps.findIndex((step) => step.name === name);
  return position >= 0 && steps.slice(0, position).every(({ complete }) => complete);
}

/** Returns the step to open for a fragment. The fragment may be outdated or invalid. */
export function bookingStepToOpen(steps: readonly FlowStep[], fragment: string | null): StepName {
  const asked = steps.find(({ name }) => name === fragment)?.name;
  return asked && isReachable(steps, asked) ? asked : nextStep(steps);
}
