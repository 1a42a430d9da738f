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

/** What the customer has entered for an appointment and not saved yet. */
interface Draft {
  readonly entered: EnteredDetails;
  readonly chosenTime?: number;
}

interface StoredDraft extends Draft {
  readonly visit: string;
}

const STORED = 'appointmentDraft';

/** Identifies one version of an appointment. If the appointment is changed elsewhere, the draft no longer fits. */
const nameOf = ({ id, updateDate }: Visit) => `${id} of ${updateDate}`;

/** Stores the draft, so that it is there after a reload of the page. */
export function storeDraft(visit: Visit, draft: Draft): void {
  storeInTab(STORED, { ...draft, visit: nameOf(visit) } satisfies StoredDraft);
}

export function restoreDraft(visit: Visit): Draft | null {
  const stored = restoreFromTab<StoredDraft>(STORED);
  return stored?.visit === nameOf(visit) ? stored : null;
}

export function removeDraft(): void {
  storeInTab(STORED, null);
}
