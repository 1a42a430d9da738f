import type { Operations } from './operation.ts';
import { done, forClient, forUser } from './operation.ts';

/**
 * Accepts what the client reports. Nothing reads it here, but a wrong path or wrong credentials still cause an error.
 */
export const events: Operations = {
  '/user/userevent': forUser(() => done()),
  '/user/clientevent': forClient(() => done()),
  '/job/addcampaignevent': forClient(() => done()),
  '/job/addcampaigneventauthed': forUser(() => done()),
  '/user/usernps': forUser(() => done()),
  '/user/feedback': forUser(() => done()),
};
