import { FLEET_QUOTES_TAB } from '../../../core/constants/fleet';
import {
  isDenied,
  isPendingApproval,
  isPricing,
  isReadyToSchedule,
  isSaved,
  masterOwnedJRNeedsApproval,
  SHORTEST_NOTICE,
} from '../../../core/jobs/job-request-state';
import { JobRequest, startOf } from '../../../core/records/job';
import type { UserData } from '../../../core/records/user-data';
import type { UserRole } from '../../../core/records/user-role';
import { ownValue } from '../../../core/utilities/records';

const { PRICING, APPROVE, SCHEDULE, SAVED, DENIED } = FLEET_QUOTES_TAB;

export type QuotesTab = (typeof FLEET_QUOTES_TAB)[keyof typeof FLEET_QUOTES_TAB];

/** The test for each tab. The first one that matches a quote decides. */
const tests: readonly (readonly [tab: QuotesTab, test: (quote: JobRequest) => boolean])[] = [
  [DENIED, isDenied],
  [SAVED, isSaved],
  [PRICING, isPricing],
  [APPROVE, isPendingApproval],
  [SCHEDULE, isReadyToSchedule],
  [APPROVE, masterOwnedJRNeedsApproval],
];

/** Returns the tab of a quote, or nothing once the quote is an appointment. */
export function tabOf(quote: JobRequest): QuotesTab | undefined {
  return tests.find(([, test]) => test(quote))?.[0];
}

const names: Readonly<Record<string, QuotesTab>> = {
  schedule: SCHEDULE,
  saved: SAVED,
  denied: DENIED,
  pricing: PRICING,
};

/** Returns the tab that a link names, or null if it names none: then `startingTab` decides. */
export function tabNamed(name: string): QuotesTab | null {
  return name ? (ownValue(names, name) ?? APPROVE) : null;
}

/** Returns the tab that shows what the user has to do: masters approve quotes, and everybody else schedules them. */
export function startingTab(quotes: readonly JobRequest[], { master }: UserData): QuotesTab {
  const tabs = new Set(quotes.map(tabOf));
  const hasToApprove = !!master && tabs.has(APPROVE);
  return tabs.has(SCHEDULE) && !hasToApprove ? SCHEDULE : APPROVE;
}

export const mayApprove = ({ master }: UserData, role: UserRole | null): boolean =>
  !!master || !!role?.roleACL?.approveJobRequest;

/**
 * Whether the user can choose the quote's time. Employees do so for all quotes that they see, masters only for those of
 * their own vehicles.
 */
export const maySchedule = ({ userId }: JobRequest, { id, master }: UserData): boolean =>
  !master || userId === id;

/** Whether the quote's time has passed, or is too close to send a technician. */
export function hasStartPassed(quote: JobRequest, now = Date.now()): boolean {
  const start = startOf(quote);
  return start !== undefined && start < now + SHORTEST_NOTICE;
}

/** Reads the numbers in a link, which have commas between them. */
export const idsIn = (text: string): readonly number[] => text.split(',').map(Number).filter(Boolean);
