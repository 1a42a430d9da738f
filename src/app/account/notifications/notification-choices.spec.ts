/*
 * Checks which options each kind of user is offered, and how pressing a box changes a group and
 * its messages. Both tests share one list of options, whose order differs from the expected one.
 */
import type { CommunicationOption } from '../../core/records/communication-option';
import { choicesOf, notificationGroups, toPreferences, withChoice } from './notification-choices';

/**
 * A `masterOptionId` of 0 makes the option a group. The sequence falls back to the id, which puts
 * Email (10) before Text (20).
 */
const option = (id: number, name: string, masterOptionId = 0, sequence = id, fleetOnly = false) =>
  ({ id, name, masterOptionId, sequence, fleetOnly }) satisfies CommunicationOption;

const options = [
  option(20, 'Text'),
  option(10, 'Email'),
  option(13, 'News', 10, 1),
  option(11, 'Offers', 10, 3),
  option(12, 'Quotes', 10, 2),
  option(14, 'Minion updates', 10, 4, true),
  option(15, 'Summary', 10, 5, true),
];

it.each([
  ['a consumer', {}, ['Email', 'News', 'Offers', 'Text']],
  ["a fleet's employee", { fleet: true }, ['Email', 'News', 'Offers', 'Summary', 'Text']],
  [
    "a fleet's master",
    { fleet: true, master: true },
    ['Email', 'News', 'Offers', 'Minion updates', 'Summary', 'Text'],
  ],
])('offers %s the messages that concern them, in order', (_, user, names) => {
  const shown = notificationGroups(options, user).flatMap((group) => [group.option, ...group.subItems]);
  expect(shown.map(({ name }) => name)).toEqual(names);
});

it('chooses a group together with its messages, and sends the group first', () => {
  const groups = notificationGroups(options, {});
  const [email] = groups;
  // Status 2 means unwanted, so only 20 is chosen at first.
  const stored = choicesOf([
    { communicationOptionId: 10, status: 2 },
    { communicationOptionId: 13, status: 0 },
    { communicationOptionId: 20, status: 1 },
  ]);
  const all = withChoice(stored, email, 10, true);
  // The default sort compares numbers as text, which gives numeric order here because each id has
  // two digits.
  expect([...all].sort()).toEqual([10, 11, 13, 20]);
  // Dropping 13 also drops group 10, as not all of its messages are chosen any more. 11 stays.
  const some = withChoice(all, email, 13, false);
  expect(toPreferences(groups, some)).toEqual([
    { status: 0, communicationOptionId: 10 },
    { status: 0, communicationOptionId: 13 },
    { status: 1, communicationOptionId: 11 },
    { status: 1, communicationOptionId: 20 },
  ]);
  expect(withChoice(some, email, 13, true)).toEqual(all);
});
