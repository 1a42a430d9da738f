/*
 * Requests the catalog, its add-ons and its search tags from the backend. Services in the first
 * two replies pass through cleanService, which drops the fields of the backend's record and copies
 * the code to serviceCode. Both of these requests go through find, which picks the path by login
 * state, while the tags have one path for everyone.
 */
import { Service } from '@angular/core';
import { map, Observable } from 'rxjs';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { AddOn, CatalogEntry } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import type { Reply } from '../../core/requests/api-response';
import { BaseRequestService } from '../../core/requests/base-request.service';
import { cleanService } from './catalog-entries';

/** The vehicle, the place and the user for whom the catalog is loaded. */
export interface CatalogParameters extends Omit<Vehicle, 'prospectId'> {
  readonly vehicleType?: string | number;
  readonly market?: string;
  readonly zip?: string;
  readonly prospectId?: number;
  readonly fleet?: boolean;
  readonly partnerId?: number;
  readonly customerSuppliedParts?: boolean;
  /** Limits the catalog to the entries of these products. */
  readonly productIds?: readonly number[];
}

interface SearchTag {
  readonly productId: number;
  readonly tag: string;
}

/** Loads the backend's catalog of services, and turns its services into the form that the cart needs. */
@Service()
export class CatalogService extends BaseRequestService {
  /**
   * An option's service gets the product group of its entry, not one of its own. A missing
   * catalog, service or list of options stays missing, so callers must allow for that.
   */
  getCatalog(parameters: CatalogParameters): Observable<Reply<{ catalog?: readonly CatalogEntry[] }>> {
    return this.find<{ catalog?: readonly CatalogEntry[] }>('/catalog/getcatalog', parameters).pipe(
      map((reply) => ({
        ...reply,
        catalog: reply.catalog?.map((entry) => ({
          ...entry,
          ...(entry.service && { service: cleanService(entry.service, entry.productGroup) }),
          options: entry.options?.map((option) => ({
            ...option,
            ...(option.service && { service: cleanService(option.service, entry.productGroup) }),
          })),
        })),
      })),
    );
  }

  /**
   * Passes on only the list, without the reply's response code, and a reply without add-ons gives
   * an empty list. Each add-on must have a service, whose code ends up both on the service and on
   * the add-on itself.
   */
  getAddons(parameters: CatalogParameters): Observable<readonly AddOn[]> {
    return this.find<{ addons?: readonly AddOn[] }>('/job/getproductaddons', parameters).pipe(
      map(({ addons = [] }) =>
        addons.map((addOn) => ({
          ...addOn,
          service: cleanService(addOn.service),
          serviceCode: addOn.service.code,
        })),
      ),
    );
  }

  getCatalogSearchTags() {
    return this.request<{ catalogSearchTagRecords?: readonly SearchTag[] }>(
      '/job/getcatalogsearchtags',
      {},
      '',
      USER_EVENT_TYPE.LOAD_CATALOG_SEARCH_TAGS,
      true,
    );
  }

  /** For signed-in users the backend has a separate path. */
  private find<Fields>(path: string, parameters: CatalogParameters): Observable<Reply<Fields>> {
    const { GET_CATALOG_AUTHED, GET_CATALOG_UNAUTHED } = USER_EVENT_TYPE;
    // The login state is read when the request is built, so "/catalog/getcatalog" becomes
    // "/catalog/getcatalogauthed" for a signed-in user. Add-on requests carry the same event types
    // as catalog requests.
    return this.authService.loggedIn()
      ? this.request<Fields>(`${path}authed`, parameters, '', GET_CATALOG_AUTHED)
      : this.request<Fields>(path, parameters, '', GET_CATALOG_UNAUTHED, true);
  }
}
