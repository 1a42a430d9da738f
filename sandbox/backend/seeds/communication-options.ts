import { COMMUNICATION_OPTION } from '../../../src/app/core/constants/users.ts';

const { email_promotion, text_promotion } = COMMUNICATION_OPTION;

const option = (id: number, name: string, masterOptionId: number, sequence: number, fleetOnly = false) => ({
  id,
  name,
  masterOptionId,
  sequence,
  fleetOnly,
});

/** The messages that a user can choose; those with a master option are shown below it. */
export const communicationOptions = [
  option(1000, 'Email', 0, 1),
  option(1010, 'Appointment updates', 1000, 1),
  option(1011, 'Service reminders', 1000, 2),
  option(email_promotion, 'Offers and deals', 1000, 3),
  option(1013, 'Weekly fleet summary', 1000, 4, true),
  option(1014, 'Receipts', 1000, 5),
  option(1100, 'Text message', 0, 2),
  option(1101, 'Technician on the way', 1100, 1),
  option(text_promotion, 'Offers and deals', 1100, 2),
];
