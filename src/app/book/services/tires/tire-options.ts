import type { TireSizeOption, Vehicle } from '../../../core/records/vehicle';

/** The product for new tires; the other one repairs a flat tire. */
export const NEW_TIRES = 4018;

export const OWN_TIRES = 'I have my own tires';
export const BOUGHT_TIRES = 'I would like to buy new tires';
export const OTHER_PREFERENCE = 'Other';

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
  /** Where the flat ones are. */
  readonly locations: readonly string[];
  /** The id of the chosen size. */
  readonly sizeId: number | null;
  /** The size that the customer has put together. */
  readonly customSize: TireSizeOption;
}

const emptyCustomSize: TireSizeOption = {
  id: null,
  size: 'Aftermarket',
  width: null,
  aspectRatio: null,
  rimSize: null,
  custom: true,
};

/** At first the size is the one saved for the vehicle, or else the first that fits. */
export function initialTireOptions(vehicle: Vehicle): TireOptions {
  const customSize = vehicle.tireSizeOptions?.find(({ custom }) => custom) ?? emptyCustomSize;
  const sizes = tireSizes(vehicle, customSize);
  const { id: sizeId } = sizes.find(({ id }) => id === vehicle.tireSizeId) ?? sizes[0];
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

/** The sizes that fit the vehicle, small wheels first, and the customer's own as the last. */
export function tireSizes(vehicle: Vehicle, customSize: TireSizeOption): readonly TireSizeOption[] {
  const fitting = (vehicle.tireSizeOptions ?? []).filter(({ custom }) => !custom);
  return [...fitting.toSorted((one, other) => (one.rimSize ?? 0) - (other.rimSize ?? 0)), customSize];
}

export function chosenSize(vehicle: Vehicle, { customSize, sizeId }: TireOptions): TireSizeOption {
  return tireSizes(vehicle, customSize).find(({ id }) => id === sizeId) ?? customSize;
}

/** Whether everything is answered that the service can't do without. */
export function isAnswered(isNewTires: boolean, options: TireOptions, size: TireSizeOption): boolean {
  const isWholeSize = !size.custom || !!(size.width && size.aspectRatio && size.rimSize);
  if (!isNewTires) return isWholeSize && options.locations.length > 0;
  const { amount, brand, contactInfo, preference, provider } = options;
  const followUp = provider === OWN_TIRES ? brand : contactInfo;
  return isWholeSize && !!(size.size && amount && provider && followUp && preference);
}
