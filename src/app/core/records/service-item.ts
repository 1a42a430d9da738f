export interface PartPrice {
  readonly description?: string;
  readonly quantity?: number;
  readonly price?: number;
}

/** What one service of a quote costs. */
export interface ServicePrice {
  readonly serviceCode: number;
  readonly name?: string;
  readonly total?: number;
  /** 0 for a service that is priced by labor and parts. */
  readonly fixedPrice?: number;
  /** Above 0 when somebody else pays for it. */
  readonly payerId?: number;
  readonly parts?: readonly PartPrice[];
}

/** A service: as the catalog offers it, as it stands in the cart, and as it is booked. */
export interface ServiceItem {
  /** Only some services have an id. The cart identifies the others by their `serviceCode`. */
  readonly id?: number;
  readonly code?: number;
  /** The same as `code`. */
  readonly serviceCode?: number;
  readonly productId?: number;
  readonly productType?: number;
  readonly productGroup?: string;
  readonly name?: string;
  readonly description?: string;
  /** The price shown in its row, or null if there is none. The client works it out. */
  readonly displayPrice?: number | null;
  readonly fixedPrice?: number;
  /** A partner's technicians do this service. */
  readonly partner?: boolean;
  readonly customerSuppliedParts?: boolean;
  /** The code of a discount that applies to this service. */
  readonly productDiscountCode?: string;
  /** An add-on can't be booked alone. */
  readonly addon?: boolean;
  /** A package of other services. */
  readonly bundle?: boolean;
  readonly bundledServices?: readonly BundledService[];
  readonly unsupportedProducts?: readonly UnsupportedProduct[];
  readonly unsupportedProductNotes?: string;
  readonly suggestedServices?: string;

  // Booked along with packages and their services.
  readonly status?: number;
  readonly selected?: boolean;

  // Fields that the cart adds.
  /** Only checked services are priced and booked. */
  readonly checked?: boolean;
  /** The customer supplies the parts. */
  readonly hasParts?: boolean;
  readonly notes?: string;
  readonly price?: ServicePrice;
  readonly txnTotal?: number;
  readonly discountAmount?: number;
  readonly hasActiveDiscount?: boolean;
}

/** A service of a package. */
export interface BundledService extends Omit<ServiceItem, 'price'> {
  /** In dollars. */
  readonly price?: number;
  readonly required?: boolean;
  readonly oemRecommended?: boolean;
  /** The code of the package. */
  readonly bundleServiceCode?: number;
  /** Our technicians can't do it at the car's location. */
  readonly vidadiCantDo?: boolean;
}

/** A part of a package that can't be done at the car's location. */
export interface UnsupportedProduct {
  readonly name: string;
  readonly productId?: number;
  readonly serviceCode?: number;
}

/** One of the options that an entry of the catalog offers. */
export interface CatalogOption {
  readonly id?: number;
  readonly name?: string;
  readonly productId?: number;
  readonly productType?: number;
  readonly bundle?: boolean;
  readonly service?: ServiceItem;
  readonly serviceCode?: number;
}

/** An entry of the catalog: a service, or a choice between several. */
export interface CatalogEntry {
  /** 0 for the custom service. The maintenance packages have none. */
  readonly id?: number;
  readonly name: string;
  /** The name in the form that tests and styles use: "Oil Change" gives "oil-change". */
  readonly idName?: string;
  /** Missing, or 0, if the entry has options. */
  readonly productId?: number;
  readonly productType?: number;
  readonly productGroup?: string;
  readonly productCategoryId?: number;
  readonly sequence?: number;
  readonly bundle?: boolean;
  readonly service?: ServiceItem;
  readonly options?: readonly CatalogOption[];
  /** Additional words for the search. */
  readonly tags?: readonly string[];
}

/** A small service that is offered beside the chosen ones. */
export interface AddOn {
  readonly name?: string;
  readonly productId: number;
  readonly service: ServiceItem;
  readonly serviceCode?: number;
}
