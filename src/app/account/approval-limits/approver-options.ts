/*
 * Holds the wording and the tracked events of the two questions on the approval limits page. Both
 * lists offer the same three approvers, but each option reports an event of its own.
 */
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { ApproverOption } from './approver-choice.component';

/**
 * ON and OFF describe the master's approval, not the employee's freedom: ON maps to 'master', OFF
 * to 'employees'.
 */
export const quoteOptions: readonly ApproverOption[] = [
  {
    approver: 'master',
    name: 'ON:',
    text: 'Fleet Master must approve ALL quotes of ANY dollar amount.',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_QUOTE_ON,
  },
  {
    approver: 'employees',
    name: 'OFF:',
    text: 'Employee can approve ANY quote of ANY dollar amount.',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_QUOTE_OFF,
  },
  {
    approver: 'above limit',
    name: 'LIMIT:',
    text: 'Quotes require Fleet Master approval above:',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_QUOTE_LIMIT,
  },
];

/**
 * The `approver` values must stay those that `limitsOf` knows: anything but 'above limit' and
 * 'employees' is saved as 0.
 */
export const increaseOptions: readonly ApproverOption[] = [
  {
    approver: 'master',
    name: 'ON:',
    text: 'Fleet Master must approve ALL price increases.',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_PRICE_INC_ON,
  },
  {
    approver: 'employees',
    name: 'OFF:',
    text: 'Employee can approve price increase directly.',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_PRICE_INC_OFF,
  },
  {
    approver: 'above limit',
    name: 'LIMIT:',
    text: 'Require Fleet Master approval if quote increases more than:',
    eventType: USER_EVENT_TYPE.CLICK_APPROVALS_PRICE_INC_LIMIT,
  },
];
