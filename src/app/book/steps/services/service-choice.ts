import type { CatalogEntry, ServiceItem } from '../../../core/records/service-item';
import type { Vehicle } from '../../../core/records/vehicle';

/** The service that a customer is looking at, and the vehicle that it is for. */
export interface ServiceChoice {
  readonly entry: CatalogEntry;
  /** The entry's service in the cart, if there is one. */
  readonly chosen?: ServiceItem;
  /** The option that a link asked for. */
  readonly selectedProductId?: number;
  readonly vehicle: Vehicle;
  /** Called with details about the vehicle that the customer enters along with the service. */
  readonly describeVehicle?: (answers: Vehicle) => void;
  /** Only asks for the option, and shows no price, description or field for notes. */
  readonly optionsOnly?: boolean;
}

/** The price beside the name of a service. */
export interface ShownPrice {
  /** The price is being loaded. */
  readonly busy?: boolean;
  readonly amount?: number;
  /** The price without the service's discount. */
  readonly regular?: number;
}
