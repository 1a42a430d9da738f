import type { TireSizeOption, Vehicle } from '../../../../core/records/vehicle';

/** The product for new tires. The other product of this panel repairs a flat tire. */
export const NEW_TIRES = 4018;

export const OWN_TIRES = 'I have my own tires';
export const BOUGHT_TIRES = 'I would like to buy new tires';
export const OTHER_PREFERENCE = 'Other';

/** A size that the customer enters. What is missing is null, since a form has no field for an undefined value. */
type CustomSize = Readonly<Record<'width' | 'aspectRatio' | 'rimSize', number | null>>;

/** A customer's answers about tires, in the words of the form. Empty if there is no answer yet. */
export interface TireOptions {
  readonly amount: string;
  readonly provider: string;
  /** The brand of tires that the customer already has. */
  readonly brand: string;
  /** How a specialist can reach a customer who wants to buy tires. */
  readonly contactInfo: string;
  readonly preference: string;
  readonly otherPreference: string;
  /** The positions of the flat tires. */
  readonly locations: readonly string[];
  /** The id of the chosen size. Null for the size that the customer enters. */
  readonly sizeId: number | null;
  readonly customSize: CustomSize;
}

/** Proposes the size that is saved for the vehicle or, without one, the first size that fits. */
export function initialTireOptions(vehicle: Vehicle): TireOptions {
  const own = vehicle.tireSizeOptions?.find(({ custom }) => custom);
  const { width = null, aspectRatio = null, rimSize = null } = own ?? {};
  const customSize = { width, aspectRatio, rimSize };
  const sizes = tireSizes(vehicle, customSize);
  const saved = sizes.find((size) => size.id === (vehicle.tireSizeId ?? null) && isWhole(size));
  const { id: sizeId = null } = saved ?? sizes[0];
  return {
    amount: '',
    provider: '',
    brand: '',
    contactInfo: '',
    preference: '',
    otherPreference: '',
    locations: [],
    sizeId,
    customSize,
  };
}

/**
 * Returns the sizes that fit the vehicle, beginning with small wheels. The last entry is the size that the customer
 * enters.
 */
export function tireSizes(vehicle: Vehicle, customSize: CustomSize): readonly TireSizeOption[] {
  const fitting = (vehicle.tireSizeOptions ?? []).filter(({ custom }) => !custom);
  return [
    ...fitting.toSorted((one, other) => (one.rimSize ?? 0) - (other.rimSize ?? 0)),
    { id: null, size: 'Aftermarket', ...customSize, custom: true },
  ];
}

export function chosenSize(vehicle: Vehicle, { customSize, sizeId }: TireOptions): TireSizeOption {
  const sizes = tireSizes(vehicle, customSize);
  return sizes.find(({ id }) => id === sizeId) ?? sizes[sizes.length - 1];
}

const isWhole = ({ custom, width, aspectRatio, rimSize }: TireSizeOption) =>
  !custom || !!(width && aspectRatio && rimSize);

/** Whether the customer has answered everything that the service needs. */
export function isAnswered(isNewTires: boolean, options: TireOptions, size: TireSizeOption): boolean {
  if (!isNewTires) return isWhole(size) && options.locations.length > 0;
  const { amount, brand, contactInfo, preference, provider } = options;
  const followUp = provider === OWN_TIRES ? brand : contactInfo;
  return isWhole(size) && !!(size.size && amount && provider && followUp && preference);
}
