import { accounts } from './accounts.ts';
import { linkSessionToken, passwordToken } from './tokens.ts';

const { consumer, legacy, notActivated } = accounts;

interface LoginLink {
  readonly email: string;
  readonly target: string;
  /** The backend accepts it only once. */
  readonly once?: boolean;
}

/** The tokens of links that sign somebody in, with the account and the page that opens. */
export const loginLinks: Readonly<Record<string, LoginLink>> = {
  'casey-appointments': { email: consumer.email, target: 'app.appointments' },
  'casey-once': { email: consumer.email, target: 'app.appointments', once: true },
  'casey-change': { email: consumer.email, target: 'app.changeappointment?jobId=302' },
  'casey-score': { email: consumer.email, target: 'app.nps?jobId=401' },
};

/**
 * Links as they stand in e-mails and in the back office. Their short names open them: /sandbox/links/see-appointments.
 */
export const links: Readonly<Record<string, () => string>> = {
  'see-appointments': () => '/dynamic/casey-appointments',
  'see-appointments-once': () => '/dynamic/casey-once',
  'change-appointment': () => '/dynamic/casey-change',
  'recommend-with-score-9': () => '/dynamic/casey-score?v=9',
  'choose-password': () => `/resetpassword?t=${passwordToken(legacy.email)}`,
  'choose-password-once': () => `/resetpassword?t=${passwordToken(legacy.email, undefined, true)}`,
  'choose-password-expired': () => `/resetpassword?t=${passwordToken(legacy.email, -1)}`,
  'activate-account': () => `/activateaccount?t=${passwordToken(notActivated.email)}`,
  'activate-account-expired': () => `/activateaccount?t=${passwordToken(notActivated.email, -1)}`,
  'activate-technician': () => `/activateaccount?p=1&t=${passwordToken(notActivated.email)}`,
  'log-in-as-consumer': () => `/loginas?t=${linkSessionToken(consumer)}`,
};
