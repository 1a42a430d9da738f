import type { OrganizationDetails } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';
import { vehicleDisplay } from '../../../shared/pipes/vehicle-display.pipe';
import type { Column } from '../../list/column';
import { mileageOf, mileageText } from '../../../shared/vehicle/vehicle-mileage';

type PlaceNames = Pick<OrganizationDetails, 'regions' | 'hubs'>;

export interface VehicleColumn extends Column<Vehicle> {
  /** False if a search ignores the column. */
  readonly isSearched?: boolean;
}

/**
 * The columns of the page "Vehicles", and of the one on which a fleet chooses the vehicles to book for. Regions and
 * hubs are only known if the user has a role.
 */
export const vehicleColumns = (
  page: 'vehicles' | 'booking',
  places?: PlaceNames,
): readonly VehicleColumn[] => [
  { ...field('label', 'Label'), breaks: 'anywhere' },
  ...(page === 'vehicles' ? [{ key: 'rename', name: '' }] : []),
  field('year', 'Year'),
  field('make', 'Make'),
  field('model', 'Model'),
  ...placeColumns(places),
  { ...field('vin', 'VIN'), breaks: 'nowhere' },
  page === 'vehicles' ? plate : field('license', 'License'),
  {
    key: 'mileage',
    name: 'Mileage',
    value: (vehicle) => mileageOf(vehicle) ?? 0,
    text: mileageText,
    isSearched: page === 'booking',
  },
  ...(page === 'vehicles' ? [health] : []),
];

/** A vehicle's name in messages. */
export const vehicleNameOf = (vehicle: Vehicle): string => vehicle.label || vehicleDisplay(vehicle);

const plate: VehicleColumn = {
  key: 'plate',
  name: 'Plate',
  value: ({ state = '', license = '' }) => `${state} ${license}`,
  text: ({ state = '', license = '' }) => `${license} ${state}`,
  breaks: 'nowhere',
};

const health: VehicleColumn = { key: 'health', name: 'Health', breaks: 'nowhere' };

type TextField = {
  [Key in keyof Vehicle]-?: Vehicle[Key] extends string | number | undefined ? Key : never;
}[keyof Vehicle];

/** A column that shows a field as it is. */
const field = (key: TextField, name: string): VehicleColumn => ({
  key,
  name,
  value: (vehicle) => vehicle[key],
});

/** The columns for regions and hubs. A search ignores them, since they have filters of their own. */
const placeColumns = (places?: PlaceNames): readonly VehicleColumn[] =>
  places
    ? [
        {
          key: 'region',
          name: 'Region',
          value: ({ regionId }) => placeName(places.regions, regionId),
          isSearched: false,
        },
        { key: 'hub', name: 'Hub', value: ({ hubId }) => placeName(places.hubs, hubId), isSearched: false },
      ]
    : [];

const placeName = (places: PlaceNames['regions'], id?: number) =>
  places?.find((place) => place.id === id)?.name ?? 'N/A';
