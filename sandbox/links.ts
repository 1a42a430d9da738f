import { accounts } from './accounts.ts';
import { passwordToken, sessionToken } from './tokens.ts';

const { consumer, legacy, notActivated } = accounts;

/** Links that sign somebody in: whom, and where they lead, by their token. */
export const loginLinks: Readonly<Record<string, { readonly email: string; readonly target: string }>> = {
  'casey-appointments': { email: consumer.email, target: 'app.appointments' },
  'casey-score': { email: consumer.email, target: 'app.nps?jobId=401' },
};

/** Links as e-mails and the back office hold them. Short names lead to them: /sandbox/links/see-appointments. */
export const links: Readonly<Record<string, () => string>> = {
  'see-appointments': () => '/dynamic/casey-appointments',
  'recommend-with-score-9': () => '/dynamic/casey-score?v=9',
  'choose-password': () => `/resetpassword?t=${passwordToken(legacy.email)}`,
  'choose-password-expired': () => `/resetpassword?t=${passwordToken(legacy.email, -1)}`,
  'activate-account': () => `/activateaccount?t=${passwordToken(notActivated.email)}`,
  'activate-account-expired': () => `/activateaccount?t=${passwordToken(notActivated.email, -1)}`,
  'activate-technician': () => `/activateaccount?p=1&t=${passwordToken(notActivated.email)}`,
  'log-in-as-consumer': () => `/loginas?t=${sessionToken(consumer)}`,
};
