/*
 * Tells partner work from ordinary work by product id, product group and partner flag. Questions
 * about a job go through `hasPartnerProduct`, which demands the flag as well as the id. Questions
 * about a service or a list of them go through `listOf`, and there some ids or groups suffice
 * alone. `isCombinableService` builds on the latter.
 */
import { inject, Service } from '@angular/core';
import { ConstantsService } from '../constants.service';
import { PRODUCT_GROUP } from '../constants/services';

/**
 * The fields by which `PartnerService` finds out whether a partner does a service. The service may come from the
 * catalog, the cart or a saved job.
 */
interface AnyService {
  readonly productId?: number;
  readonly productGroup?: string;
  readonly partner?: boolean;
  readonly service?: { readonly partner?: boolean };
  readonly serviceCodeDetail?: { readonly productId?: number; readonly partner?: boolean };
}

interface AnyJob {
  readonly services?: readonly AnyService[];
  readonly partnerId?: number;
}

type Services = AnyService | readonly AnyService[];

/**
 * Wraps, then flattens one level, so a single service and a list both end up as a flat list.
 */
const listOf = (services: Services) => [services].flat() as readonly AnyService[];
/**
 * `group` has to be in lower case. A service without a group never matches.
 */
const isInGroup = ({ productGroup }: AnyService, group: string) => productGroup?.toLowerCase() === group;

/** Knows which services are done by partners instead of our own technicians, and what that means for a booking. */
@Service()
export class PartnerService {
  private readonly constantsService = inject(ConstantsService);

  isRavevav({ services }: AnyJob): boolean {
    return this.hasPartnerProduct(services, this.products.RAVEVAV_USED_CAR_INSPECTION);
  }

  isQvb({ services, partnerId = 0 }: AnyJob): boolean {
    const { QVB_BATTERY_REPLACEMENT, BATTERY_REPLACEMENT } = this.products;
    return (
      this.hasPartnerProduct(services, QVB_BATTERY_REPLACEMENT) ||
      (partnerId > 0 && this.hasPartnerProduct(services, BATTERY_REPLACEMENT))
    );
  }

  isPartnerSpecial(job: AnyJob): boolean {
    return this.isRavevav(job) || this.isQvb(job);
  }

  isPartnerPresent(services: readonly AnyService[]): boolean {
    return services.some(({ partner }) => partner);
  }

  /**
   * The dedicated product counts by its id alone, the ordinary battery only with a partner flag,
   * on the service or nested in `service`. The check for a `productId` keeps a service without one
   * from equalling an id that isn't set.
   */
  qvbServicePresent(services: Services): boolean {
    const { QVB_BATTERY_REPLACEMENT, BATTERY_REPLACEMENT } = this.products;
    return listOf(services).some(
      ({ productId, partner, service }) =>
        !!productId &&
        (productId === QVB_BATTERY_REPLACEMENT ||
          (productId === BATTERY_REPLACEMENT && (!!partner || !!service?.partner))),
    );
  }

  thirdPartyUsedCarInspectionPresent(services: Services): boolean {
    const { RAVEVAV_USED_CAR_INSPECTION } = this.products;
    return listOf(services).some(({ productId }) => !!productId && productId === RAVEVAV_USED_CAR_INSPECTION);
  }

  detailerPresent(services: Services): boolean {
    return listOf(services).some((service) => isInGroup(service, PRODUCT_GROUP.DETAIL));
  }

  /**
   * A service of another group counts too if it has the partner flag.
   */
  tiresPresent(services: Services): boolean {
    return listOf(services).some(
      (service) => isInGroup(service, PRODUCT_GROUP.PARTNER) || (!!service.productGroup && !!service.partner),
    );
  }

  /** A special service is booked alone; ordinary ones combine freely. */
  isCombinableService(candidate: AnyService, checked: readonly AnyService[]): boolean {
    const kinds = [
      (services: Services) => this.qvbServicePresent(services),
      (services: Services) => this.detailerPresent(services),
      (services: Services) => this.tiresPresent(services),
    ];
    // With an empty `checked` the answer is true even for a special candidate. Otherwise one
    // special service on either side is enough to refuse: oil with [tyres] gives false, as does
    // detailing with [detailing].
    return kinds.every((isOfKind) => !isOfKind(candidate) && !isOfKind(checked)) || checked.length === 0;
  }

  private get products() {
    return this.constantsService.getProductIdValue();
  }

  private hasPartnerProduct(services: readonly AnyService[] = [], wanted?: number): boolean {
    return services.some(({ productId, partner, serviceCodeDetail }) => {
      // The service's own fields are used only if it has both id and flag; otherwise
      // `serviceCodeDetail` decides, as in a saved job.
      const product = productId && partner ? { productId, partner } : serviceCodeDetail;
      // Without `wanted`, an unset id would equal a missing `productId`.
      return !!wanted && product?.productId === wanted && !!product.partner;
    });
  }
}
