/*
 * Answers the client's request for its settings with fixed values, whatever the body says and
 * whoever uses the client. Apart from the product ids, which have a module of their own, the
 * values are written out here, and no stored records are involved.
 */
import type { Operations } from './operation.ts';
import { done, forClient } from './operation.ts';
import { productIds } from './product-ids.ts';

export const constants: Operations = {
  '/user/getapplicationconstants': forClient(() =>
    done({
      // The real backend leaves some to the client, too.
      paymentInTheBookingFlow: null,
      vinRequired: true,
      zipLength: 5,
      fleetFeatures: true,
      allowProviderSelection: true,
      supportedCountries: ['United States'],
      clientEnvironment: 'vidadi',
      autoLogout: false,
      productIds,
      catalogEntryIds: { FLEET_CAR_WONT_START: 301, FLEET_DIAG: 302 },
      preauthLimit: 50,
      preauthEnabled: true,
      preauthFleet: false,
      schedulingWindows: [
        { market: 'default', pre: 0, post: 2, fleet: false },
        { market: 'phoenix', pre: 1, post: 1, fleet: true },
      ],
    }),
  ),
};
