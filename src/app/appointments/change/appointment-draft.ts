import type { Visit } from '../../core/records/job';
import { storeInTab, restoreFromTab } from '../../core/utilities/tab-record';

/** The values of the page's form. */
export interface EnteredDetails {
  readonly locationId: number | null;
  readonly type: string;
  readonly notes: string;
  readonly keyDetails: string;
  readonly paymentMethodId: number | null;
  readonly externalId: string;
  readonly authorization: string;
}

/** What is chosen for an appointment and not saved yet. */
interface Draft {
  readonly entered: EnteredDetails;
  readonly chosenTime?: number;
}

interface StoredDraft extends Draft {
  readonly visit: string;
}

const STORED = 'appointmentDraft';

/** A draft belongs to one version of the appointment: once that is changed elsewhere, the draft is void. */
const nameOf = ({ id, updateDate }: Visit) => `${id} of ${updateDate}`;

/** Keeps the draft for a reload of the page. */
export function storeDraft(visit: Visit, draft: Draft): void {
  storeInTab(STORED, { ...draft, visit: nameOf(visit) } satisfies StoredDraft);
}

export function restoreDraft(visit: Visit): Draft | null {
  const kept = restoreFromTab<StoredDraft>(STORED);
  return kept?.visit === nameOf(visit) ? kept : null;
}

export function removeDraft(): void {
  storeInTab(STORED, null);
}
