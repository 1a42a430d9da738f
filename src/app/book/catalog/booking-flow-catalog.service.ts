import { inject, Service } from '@angular/core';
import { PARTNER_ID } from '../../core/constants/services';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import { ConstantsService } from '../../core/constants.service';
import { JobService } from '../../core/jobs/job.service';
import type { AddOn, CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { answerOf, isDone } from '../../core/requests/reply-of';
import { AuthService } from '../../core/session/auth.service';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { isOutOfArea } from '../../core/utilities/markets';
import { withPatience } from '../../platform/patience';
import { CatalogParameters, CatalogService } from './catalog.service';
import { customService, idNameOf, maintenanceEntry, withTags } from './catalog-entries';
import { JobRequestService } from '../cart/job-request.service';

const COMPONENT = 'BookingFlowCatalogService';

/**
 * Loads the catalog of services as the booking offers it: with search words, and with the custom service as its last
 * entry.
 */
@Service()
export class BookingFlowCatalogService {
  private readonly catalogService = inject(CatalogService);
  private readonly jobService = inject(JobService);
  private readonly jobRequestService = inject(JobRequestService);
  private readonly userService = inject(UserService);
  private readonly authService = inject(AuthService);
  private readonly constantsService = inject(ConstantsService);
  private readonly track = inject(EventTrackingService).replyTracker(COMPONENT);

  getCatalogParams(vehicle: Vehicle): CatalogParameters {
    const { market, zip, prospectId, fleet, partnerId } = this.userService.getCurrentUserData();
    return {
      ...vehicle,
      vehicleType: vehicle.type,
      market,
      zip,
      prospectId,
      fleet,
      ...(partnerId && { partnerId, customerSuppliedParts: partnerId === PARTNER_ID.DOVUZI }),
    };
  }

  /**
   * Returns null if the catalog could not be loaded, or the ids of the products with panels of their own: without them,
   * a partner's service would be booked as one of ours.
   */
  async getCatalog(parameters: CatalogParameters): Promise<readonly CatalogEntry[] | null> {
    const searchWords = answerOf(this.catalogService.getCatalogSearchTags());
    const productIds = this.constantsService.loadMissing();
    const reply = await answerOf(this.catalogService.getCatalog(parameters));
    if (!reply?.catalog?.length || !(await productIds)) return null;

    const isWhole = reply.responseCode === RESPONSE_CODE.SUCCESS;
    this.trackCatalog(isWhole, parameters, reply.responseCode);
    if (!isWhole) return null;

    const tags = new Map<number, readonly string[]>();
    // Without search words, customers can still find the services by their names.
    for (const { productId, tag } of (await withPatience(searchWords))?.catalogSearchTagRecords ?? [])
      tags.set(productId, [...(tags.get(productId) ?? []), tag]);
    const offersCustom = !this.isOutOfArea() && this.jobRequestService.preselectedProductIds.length === 0;
    return [
      ...reply.catalog.map((entry) => ({ ...withTags(entry, tags), idName: idNameOf(entry.name) })),
      ...(offersCustom ? [customService] : []),
    ];
  }

  /** Loads the maintenance packages as one entry. Returns null if there are none. */
  async getMaintenance(parameters: CatalogParameters): Promise<CatalogEntry | null> {
    if (this.isOutOfArea()) return null;
    const reply = await answerOf(this.jobService.getMaintenanceServices(parameters));
    return reply && isDone(reply) && reply.services?.length ? maintenanceEntry(reply.services) : null;
  }

  /** Returns the catalog with the maintenance packages as its first entry. It is empty if it could not be loaded. */
  async getCatalogAndMaintenance(parameters: CatalogParameters): Promise<readonly CatalogEntry[]> {
    const maintenance = this.getMaintenance(parameters);
    const catalog = await this.getCatalog(parameters);
    if (!catalog) return [];
    const packages = await maintenance;
    return packages ? [packages, ...catalog] : catalog;
  }

  /** Returns null if the add-ons could not be loaded. */
  getAddOns(parameters: CatalogParameters): Promise<readonly AddOn[] | null> {
    return answerOf(this.catalogService.getAddons(parameters));
  }

  /** Whether the add-on's price depends on the vehicle, and has to be asked for. */
  addonNeedsPrice({ productId }: AddOn): boolean {
    return this.constantsService.isProductAddOnOC(productId);
  }

  private isOutOfArea(): boolean {
    return isOutOfArea(this.userService.getCurrentUserData().market);
  }

  private trackCatalog(isWhole: boolean, parameters: CatalogParameters, responseCode: number): void {
    const { GET_CATALOG_AUTHED, GET_CATALOG_UNAUTHED } = USER_EVENT_TYPE;
    const request = this.authService.loggedIn()
      ? { path: '/job/getcatalogauthed', eventType: GET_CATALOG_AUTHED }
      : { path: '/job/getcatalog', eventType: GET_CATALOG_UNAUTHED };
    this.track(isWhole, request, parameters, responseCode);
  }
}
