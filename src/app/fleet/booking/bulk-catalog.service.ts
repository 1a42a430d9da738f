import { inject, Injectable, signal } from '@angular/core';
import {
  BookingFlowCatalogService,
  type CatalogParameters,
  isCatalogEntryDetail,
  isCatalogEntryPartner,
} from '../../book/for-fleets';
import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';
import { UserService } from '../../core/user/user.service';

/** Loads the catalog of services for each vehicle when it is first shown, and holds it until the page is left. */
@Injectable()
export class BulkCatalogService {
  private readonly catalogService = inject(BookingFlowCatalogService);
  private readonly userService = inject(UserService);
  private readonly catalogs = signal<ReadonlyMap<number, readonly CatalogEntry[]>>(new Map());
  private readonly loading = signal<ReadonlySet<number>>(new Set());

  /** Returns the vehicle's catalog. It is empty until it has been loaded. */
  catalogOf({ id = 0 }: Vehicle): readonly CatalogEntry[] {
    return this.catalogs().get(id) ?? [];
  }

  isLoading({ id = 0 }: Vehicle): boolean {
    return this.loading().has(id);
  }

  /** Returns false if the catalog could not be loaded. */
  async loadCatalog(vehicle: Vehicle): Promise<boolean> {
    const { id = 0 } = vehicle;
    if (this.catalogs().has(id) || this.isLoading(vehicle)) return true;
    this.loading.update((loading) => new Set([...loading, id]));
    const catalog = await this.catalogService.getCatalog(this.parametersFor(vehicle));
    this.loading.update((loading) => new Set([...loading].filter((one) => one !== id)));
    if (!catalog) return false;
    // Leaves out partners' services, which are quoted vehicle by vehicle, and the custom service, since nobody would
    // read its notes.
    const offered = catalog.filter(
      (entry) => entry.id !== 0 && !isCatalogEntryDetail(entry) && !isCatalogEntryPartner(entry),
    );
    this.catalogs.update((catalogs) => new Map([...catalogs, [id, offered]]));
    return true;
  }

  /** Returns the catalog entry with which a vehicle can get a service that was chosen for another vehicle. */
  async findEntry(
    vehicle: Vehicle,
    { productId = 0, serviceCode }: ServiceItem,
  ): Promise<CatalogEntry | undefined> {
    // Several entries may have the same product. The one with the same service comes first.
    const closest = (entries: readonly CatalogEntry[]) =>
      entries.find(({ service }) => service?.serviceCode === serviceCode) ?? entries.at(0);
    const known = closest(this.catalogOf(vehicle).filter((entry) => entry.productId === productId));
    if (known) return known;
    const { id: userId } = this.userService.getCurrentUserData();
    const parameters = { ...this.parametersFor(vehicle), userId, productIds: [productId] };
    const catalog = await this.catalogService.getCatalog(parameters);
    return closest((catalog ?? []).filter(({ id }) => id !== 0));
  }

  private parametersFor(vehicle: Vehicle): CatalogParameters {
    const { market, zip, prospectId, fleet } = this.userService.getCurrentUserData();
    return { ...vehicle, market, zip, prospectId, fleet };
  }
}
