import type { OrgScope } from './org-scope';
import type { PhotoPlace } from '../../platform/photo-store/photo-place';

/** A vehicle, as all screens and requests use it. An id of 0 means that it has not been saved. */
export interface Vehicle extends OrgScope {
  readonly id?: number;
  readonly userId?: number;
  readonly prospectId?: number;
  /** The owner's own name for the vehicle. */
  readonly label?: string;
  readonly year?: number | string;
  readonly makeId?: number;
  readonly make?: string;
  readonly modelId?: number;
  readonly model?: string;
  readonly trimId?: number;
  readonly trim?: string;
  readonly engineId?: number;
  readonly engine?: string;
  /** 1 automatic, 2 manual. */
  readonly transmission?: number;
  /** 1 front, 2 rear, 3 all wheels. */
  readonly drivetrain?: number;
  readonly vin?: string;
  readonly license?: string;
  /** The state that issued the plate. */
  readonly state?: string;
  readonly mileage?: number;
  /** The tire sizes that fit the vehicle, including the saved one, and then the one that is chosen for new tires. */
  readonly tireSizeOptions?: readonly TireSizeOption[];
  readonly tireSizeId?: number | null;
  readonly tireSize?: TireSizeOption;
  readonly inactive?: boolean;
  readonly type?: string | number;
  readonly fuelType?: string | number;
  /** Further details: a JSON text from the backend, or the parsed record for the signed-in user's vehicles. */
  readonly extraInfo?: string | Readonly<Record<string, unknown>>;
  readonly photo?: PhotoPlace;
  readonly updateDate?: string;
}

/** People write plates with or without spaces. */
const plain = (plate: string) => plate.replace(/\s/g, '');

/** Returns whether the text in a search box is part of this plate. */
export const isInPlate = (typed: string, plate = ''): boolean =>
  plain(plate).toLowerCase().includes(plain(typed).toLowerCase());

/** A tire size. It has no id if the customer has put it together. Missing values are sent as null. */
export interface TireSizeOption {
  readonly id?: number | null;
  readonly size: string;
  readonly width?: number | null;
  readonly aspectRatio?: number | null;
  readonly rimSize?: number | null;
  readonly custom: boolean;
}
