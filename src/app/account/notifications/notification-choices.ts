import type { CommunicationOption, CommunicationPreference } from '../../core/records/communication-option';
import type { UserData } from '../../core/records/user-data';

/** A channel, such as e-mail, and the messages that are sent through it. */
export interface NotificationGroup {
  readonly option: CommunicationOption;
  readonly subItems: readonly CommunicationOption[];
}

/** The ids of the options that the user wants. */
export type Choices = ReadonlySet<number>;

/** Messages that can't be turned off. */
const ALWAYS_SENT: readonly string[] = [
  'Receipts',
  'Minion Receipts',
  'Reminders',
  'Quotes',
  'Approvals',
  'Confirmation',
  'Job Reminder',
  'Cancellation',
  'Job Change',
  'Price Update',
];

/** Returns the options that the user can turn on and off, in their groups. */
export function notificationGroups(
  options: readonly CommunicationOption[],
  { fleet, master }: UserData,
): readonly NotificationGroup[] {
  const offered = options
    .filter(({ name }) => !ALWAYS_SENT.includes(name))
    .filter(({ fleetOnly }) => fleet || fleetOnly === false)
    .filter(({ name }) => master || !name.includes('Minion'))
    .sort((one, other) => one.sequence - other.sequence);
  const below = (id: number) => offered.filter(({ masterOptionId }) => masterOptionId === id);
  return below(0).map((option) => ({ option, subItems: below(option.id) }));
}

/** Returns the options that the user wants. The backend stores an unwanted message as 0, and answers 2 for it. */
export function choicesOf(preferences: readonly CommunicationPreference[]): Choices {
  const wanted = preferences.filter(({ status }) => status !== 0 && status !== 2);
  return new Set(wanted.map(({ communicationOptionId }) => communicationOptionId));
}

/**
 * Returns the choices after a press. Choosing a group chooses all of its options, and choosing all options chooses the
 * group.
 */
export function withChoice(
  choices: Choices,
  { option, subItems }: NotificationGroup,
  id: number,
  isWanted: boolean,
): Choices {
  const changed = new Set(choices);
  const set = (one: number, wanted: boolean) => (wanted ? changed.add(one) : changed.delete(one));
  set(id, isWanted);
  if (id === option.id) for (const item of subItems) set(item.id, isWanted);
  else
    set(
      option.id,
      subItems.every((item) => changed.has(item.id)),
    );
  return changed;
}

const optionsIn = (groups: readonly NotificationGroup[]) =>
  groups.flatMap(({ option, subItems }) => [option, ...subItems]);

export function toPreferences(
  groups: readonly NotificationGroup[],
  choices: Choices,
): readonly CommunicationPreference[] {
  return optionsIn(groups).map(({ id }) => ({ status: choices.has(id) ? 1 : 0, communicationOptionId: id }));
}

/** Returns whether both choices are the same for everything that the user can turn on and off. */
export const isSameChoice = (groups: readonly NotificationGroup[], one: Choices, other: Choices): boolean =>
  optionsIn(groups).every(({ id }) => one.has(id) === other.has(id));
