import type {
  ApprovalCriteria,
  ExemptableEntry,
  ExemptableOption,
} from '../../core/records/approval-criteria';
import { amountFrom } from '../../core/utilities/money';

/** Who approves: the fleet's master approves everything, the employees do, or the master does above a limit. */
export type Approver = 'master' | 'employees' | 'above limit';

export interface ApprovalChoices {
  readonly quotes: Approver;
  /** In dollars. */
  readonly quoteLimit: number | null;
  readonly increases: Approver;
  /** In whole percent. */
  readonly increaseLimit: number | null;
}

/** What an employee may approve, as it is stored. */
export type Limits = Omit<ApprovalCriteria, 'id' | 'masterUserId'>;

/** The backend has no value for "no limit". These amounts, and higher ones, stand for it. */
const ANY_QUOTE = 100_000;
const ANY_INCREASE = 99.99;

export function toChoices(criteria: Partial<ApprovalCriteria> = {}): ApprovalChoices {
  const maximum = amountFrom(criteria.maximum) || 0;
  const allowedIncrease = amountFrom(criteria.allowedIncrease) || 0;
  const quotes = approverOf(maximum, ANY_QUOTE);
  const increases = approverOf(allowedIncrease, ANY_INCREASE);
  return {
    quotes,
    quoteLimit: quotes === 'above limit' ? maximum : 0,
    increases,
    increaseLimit: increases === 'above limit' ? percentOf(allowedIncrease) : 0,
  };
}

export function limitsOf(choices: ApprovalChoices): Pick<Limits, 'maximum' | 'allowedIncrease'> {
  return {
    maximum: limitOf(choices.quotes, choices.quoteLimit ?? 0, ANY_QUOTE),
    allowedIncrease: limitOf(choices.increases, Math.trunc(choices.increaseLimit ?? 0) / 100, ANY_INCREASE),
  };
}

export function needsExceptions({ quotes, increases }: ApprovalChoices): boolean {
  return quotes !== 'employees' || increases !== 'employees';
}

/**
 * Returns what a manager has changed since the limits were shown. A colleague may have changed others in the stored
 * record. If the employees may approve everything, there are no exceptions.
 */
export function changedLimits(shown: Limits, chosen: Limits, stored: Limits): Partial<Limits> {
  const fields = ['maximum', 'allowedIncrease', 'authorizedProducts'] as const;
  const wanted = { ...chosen, authorizedProducts: changedProducts(shown, chosen, stored) };
  const changes: Partial<Limits> = Object.fromEntries(
    fields.filter((field) => chosen[field] !== shown[field]).map((field) => [field, wanted[field]]),
  );
  const isLimited = needsExceptions(toChoices({ ...stored, ...changes }));
  return isLimited ? changes : { ...changes, authorizedProducts: '0' };
}

/** Returns the stored products, without those that the manager has taken out, and with those that were added. */
function changedProducts(...limits: readonly [shown: Limits, chosen: Limits, stored: Limits]): string {
  const [shown, chosen, stored] = limits.map(({ authorizedProducts: text }) => productsIn(text));
  const kept = stored.filter((id) => chosen.includes(id) || !shown.includes(id));
  const added = chosen.filter((id) => !shown.includes(id) && !stored.includes(id));
  return [...kept, ...added].join(',') || '0';
}

/** "0" stands for none. */
const productsIn = (text = ''): readonly number[] =>
  text
    .split(',')
    .map((id) => Number.parseInt(id, 10))
    .filter(Boolean);

/** Returns the entries that can be exempt: they stand for a product themselves, or have options that do. */
export function offeredEntries(
  entries: readonly ExemptableEntry[],
  options: readonly ExemptableOption[],
): readonly ExemptableEntry[] {
  return entries.filter(
    ({ productId, optionId }) =>
      productId || options.find((option) => option.optionId === optionId)?.productId,
  );
}

/** Returns the entries that the stored product ids belong to. */
export function exemptEntries(
  authorizedProducts: string | undefined,
  entries: readonly ExemptableEntry[],
  options: readonly ExemptableOption[],
): readonly ExemptableEntry[] {
  return productsIn(authorizedProducts).flatMap((id) => {
    const optionId = options.find(({ productId }) => productId === id)?.optionId;
    return (
      entries.find(({ productId }) => productId === id) ??
      entries.find((entry) => optionId && entry.optionId === optionId) ??
      []
    );
  });
}

/** Returns the ids of the exempt products in the form in which the backend stores them. "0" stands for none. */
export function authorizedProducts(
  exempt: readonly ExemptableEntry[],
  options: readonly ExemptableOption[],
): string {
  const ownProducts = exempt.filter(({ productId }) => productId);
  const optionIds = exempt.filter(({ productId }) => !productId).flatMap(({ optionId }) => optionId || []);
  const ofOptions = optionIds.flatMap((id) => options.filter(({ optionId }) => optionId === id));
  const products = [...ownProducts, ...ofOptions].flatMap(({ productId }) => productId || []);
  return products.join(',') || '0';
}

function approverOf(limit: number, any: number): Approver {
  if (limit >= any) return 'employees';
  return limit > 0 ? 'above limit' : 'master';
}

function limitOf(approver: Approver, limit: number, any: number): number {
  if (approver === 'above limit') return limit;
  return approver === 'employees' ? any : 0;
}

/** Returns whole percents: 0.29 is 29 percent, although 0.29 * 100 is a little less. */
function percentOf(share: number): number {
  return Math.floor(Number((share * 100).toPrecision(12)));
}
