import type { CatalogEntry, ServiceItem } from '../../core/records/service-item';
import type { Vehicle } from '../../core/records/vehicle';

/** A service that a customer is about to choose, and for what. */
export interface ServiceChoice {
  readonly entry: CatalogEntry;
  /** What the cart already holds of the entry. */
  readonly chosen?: ServiceItem;
  /** The option that a link asked for. */
  readonly selectedProductId?: number;
  readonly vehicle: Vehicle;
  /** Takes what the customer says about the vehicle itself. */
  readonly describeVehicle?: (answers: Vehicle) => void;
  /** Only the option is asked for: there is no price, description or box for notes. */
  readonly optionsOnly?: boolean;
}

/** What the header of the details says about the price. */
export interface ShownPrice {
  /** The price is on its way. */
  readonly busy?: boolean;
  readonly amount?: number;
  /** What the service costs without its discount. */
  readonly regular?: number;
}
