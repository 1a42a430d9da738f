/*
 * Tests how the booking's catalog is put together from several replies, with the requests replaced
 * by spies and the services themselves real. The setup answers every request well except the one
 * for maintenance packages. Each test then changes only the reply or the state that it is about
 * before it calls the catalog.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import type { CatalogEntry } from '../../core/records/service-item';
import { answered, refused } from '../../core/requests/call.testing';
import { UserService } from '../../core/user/user.service';
import { BookingFlowCatalogService } from './booking-flow-catalog.service';
import { CatalogService } from './catalog.service';
import { JobRequestService } from '../cart/job-request.service';

/**
 * The name yields the id name "oil--filter": both spaces become hyphens, and then the ampersand
 * between them is removed.
 */
const oilChange: CatalogEntry = { id: 5, name: 'Oil & Filter', productId: 21, service: { serviceCode: 201 } };
/**
 * Without a product of its own, this entry collects the search words of its options, in the order
 * of the options. That is why "stop" (22) is expected before "squeal" (23), although the records
 * list them the other way round.
 */
const brakes: CatalogEntry = { id: 6, name: 'Brakes', options: [{ productId: 22 }, { productId: 23 }] };

describe('BookingFlowCatalogService', () => {
  const failing = refused({ responseCode: 200 });
  let maintenance: ReturnType<JobService['getMaintenanceServices']>;
  let catalog: BookingFlowCatalogService;

  beforeEach(() => {
    maintenance = failing;
    vi.spyOn(TestBed.inject(ConstantsService), 'loadMissing').mockResolvedValue(true);
    const requests = TestBed.inject(CatalogService);
    // Every call gets the same entry objects, so search words written into them would show up
    // twice in a second call.
    vi.spyOn(requests, 'getCatalog').mockReturnValue(of({ responseCode: 100, catalog: [oilChange, brakes] }));
    const catalogSearchTagRecords = [
      { productId: 21, tag: 'lube' },
      { productId: 23, tag: 'squeal' },
      { productId: 22, tag: 'stop' },
    ];
    vi.spyOn(requests, 'getCatalogSearchTags').mockReturnValue(
      answered({ responseCode: 100, catalogSearchTagRecords }),
    );
    // Reads the variable at the time of the call, so a test can still replace the reply after this
    // setup has run.
    vi.spyOn(TestBed.inject(JobService), 'getMaintenanceServices').mockImplementation(() => maintenance);
    catalog = TestBed.inject(BookingFlowCatalogService);
  });

  it('adds search words to its entries, and ends with the custom service', async () => {
    const entries = await catalog.getCatalog({});
    expect(entries?.map(({ idName, tags }) => [idName, tags])).toEqual([
      ['oil--filter', ['lube']],
      ['brakes', ['stop', 'squeal']],
      ['custom-service', undefined],
    ]);
    // A second call adds no search words a second time.
    expect((await catalog.getCatalog({}))?.[0].tags).toEqual(['lube']);
  });

  it('loads the entries even if their search words fail to load', async () => {
    vi.spyOn(TestBed.inject(CatalogService), 'getCatalogSearchTags').mockReturnValue(failing);
    const entries = await catalog.getCatalog({});
    expect(entries?.map(({ id }) => id)).toEqual([5, 6, 0]);
  });

  it('offers nothing as long as it cannot tell which services have panels of their own', async () => {
    vi.spyOn(TestBed.inject(ConstantsService), 'loadMissing').mockResolvedValue(false);
    expect(await catalog.getCatalog({})).toBeNull();
  });

  it('puts the maintenance packages into one entry', async () => {
    // The entry is named after the part of the first package's name that follows the hyphen,
    // including its leading space. The code 900 must come back as the option's service code.
    const services = [{ name: 'Vidadi - 60,000 Miles', code: 900, productId: 70 }];
    maintenance = answered({ responseCode: 101, services });
    expect(await catalog.getMaintenance({})).toMatchObject({
      name: ' 60,000 Miles',
      options: [{ serviceCode: 900, productType: 2 }],
    });
  });

  // The rows hold functions because the table is built before any test's setup has run, when the
  // injector is not ready for use.
  it.each([
    ['outside the service area', () => TestBed.inject(UserService).updateUserData({ market: 'OUT' })],
    ['for preselected products', () => (TestBed.inject(JobRequestService).preselectedProductIds = [21])],
  ])('offers no custom service %s', async (_, prepare) => {
    prepare();
    const entries = await catalog.getCatalog({});
    expect(entries?.map(({ id }) => id)).toEqual([5, 6]);
  });
});
