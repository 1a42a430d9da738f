/*
 * Matches the product ids of an entry against a table whose rows tie special panels to ids. The
 * first row that fits decides; if none does, bundles and options determine which general panel the
 * entry gets. The same table also tells whether an entry holds a special product at all. Where
 * that is so but no row accepts the entry's form, the mismatch can be reported as an error event.
 */
import { inject, Service } from '@angular/core';
import { USER_EVENT_TYPE } from '../../../core/constants/user-event-type';
import { ConstantsService } from '../../../core/constants.service';
import type { CatalogEntry } from '../../../core/records/service-item';
import { EventTrackingService } from '../../../core/tracking/event-tracking.service';
import { base64 } from '../../../core/tracking/user-event';

const COMPONENT = 'ServiceShellComponent';

/** The name of the panel that asks for the details of a catalog entry. */
export type PanelName = 'standard' | 'options' | 'package' | SpecialPanel;

type SpecialPanel = 'tires' | 'transmission' | 'windshield' | 'detailing' | 'used-car-inspection' | 'towing';

interface PanelRow {
  readonly panel: SpecialPanel;
  readonly productIds: readonly (number | undefined)[];
  /** Whether the products are options of a single entry. */
  readonly asOptions?: boolean;
}

/** Finds the panel for each catalog entry. Services of partners and special teams have panels of their own. */
@Service()
export class DynamicCatalogEntryService {
  private readonly constantsService = inject(ConstantsService);
  private readonly eventTrackingService = inject(EventTrackingService);

  get productIds(): readonly number[] {
    // Drops constants that aren't set, which makes the cast hold. No 0 is left either, so a
    // product without an id, looked up as 0, matches nothing.
    return this.rows.flatMap(({ productIds }) => productIds.filter((id) => !!id)) as number[];
  }

  /**
   * Checks the ids but not the form: an entry whose own id is 4020 counts as dynamic, although
   * panelOf returns 'standard' for it.
   */
  isDynamicCatalogEntry({ productId, options = [] }: CatalogEntry): boolean {
    const products = productId ? [{ productId }] : options;
    return products.some((product) => this.productIds.includes(product.productId ?? 0));
  }

  panelOf(entry: CatalogEntry): PanelName {
    // Has to come before the check for bundles: { productId: 4019, bundle: true } belongs to
    // 'tires', not to 'package'.
    const special = this.specialPanelOf(entry);
    if (special) return special;
    if (entry.bundle || entry.options?.some(({ bundle }) => bundle)) return 'package';
    return entry.options?.length ? 'options' : 'standard';
  }

  /** Records that the catalog offers a special service in a form that its panel doesn't support. */
  reportMissingPanel(entry: CatalogEntry): void {
    if (!this.isDynamicCatalogEntry(entry) || this.specialPanelOf(entry)) return;
    const { value: type, label: name } = USER_EVENT_TYPE.DYNAMIC_COMPONENT_ERROR;
    const detail = base64(JSON.stringify(entry));
    this.eventTrackingService.trackEvent({ component: COMPONENT, category: 'error', type, name, detail });
  }

  private specialPanelOf({ productId, options = [] }: CatalogEntry): SpecialPanel | undefined {
    const products = productId ? [{ productId }] : options;
    // An entry with its own id fits only rows without asOptions, and an entry without one only
    // rows with it. The fallback to 0 keeps a missing id from matching an undefined constant.
    return this.rows.find(
      ({ productIds, asOptions = false }) =>
        asOptions === !productId && products.some((product) => productIds.includes(product.productId || 0)),
    )?.panel;
  }

  /**
   * Built on each access from the constants as they are then, not once when the service is
   * created.
   */
  private get rows(): readonly PanelRow[] {
    const { RAVEVAV_USED_CAR_INSPECTION, TOWING } = this.constantsService.getProductIdValue();
    return [
      { panel: 'tires', productIds: [4018, 4019] },
      { panel: 'transmission', productIds: [4020, 4021, 4023], asOptions: true },
      { panel: 'windshield', productIds: [4024] },
      {
        panel: 'detailing',
        productIds: [4008, 4009, 4010, 4025, 4026, 4027, 4028, 4029, 4030],
        asOptions: true,
      },
      { panel: 'used-car-inspection', productIds: [RAVEVAV_USED_CAR_INSPECTION] },
      { panel: 'towing', productIds: [TOWING] },
    ];
  }
}
