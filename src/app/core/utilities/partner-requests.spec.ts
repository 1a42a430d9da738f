/*
 * Checks how a job request with mixed services is split between a partner and the rest.
 */
import { separatePartnerJobRequests } from './partner-requests';

describe('separatePartnerJobRequests', () => {
  it('gives each service of a partner a request of its own', () => {
    const tires = { code: 1, partner: true };
    const custom = { code: 100, serviceCode: 100, notes: 'It rattles.' };
    // Code 7 is not among `codesOfServicesWithNotes`, so this text stays out of the joined notes.
    const oil = { code: 7, serviceCode: 7, notes: 'ignored' };
    const requests = separatePartnerJobRequests({
      id: 5,
      services: [custom, tires, oil],
    });
    // Partner requests lead, although `tires` came second.
    expect(requests).toEqual([
      { id: 5, services: [tires], serviceCodes: [1], notes: '', partner: true, status: 5 },
      {
        id: 5,
        services: [custom, oil],
        serviceCodes: [100, 7],
        notes: 'It rattles.',
        partner: false,
        status: 5,
      },
    ]);
  });
});
