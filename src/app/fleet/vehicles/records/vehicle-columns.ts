import type { OrganizationDetails } from '../../../core/records/user-role';
import type { Vehicle } from '../../../core/records/vehicle';
import { vehicleDisplay } from '../../../shared/pipes/vehicle-display.pipe';
import type { Column } from '../../list/column';
import { mileageOf, mileageText } from '../../../shared/vehicle/vehicle-mileage';

export type PlaceNames = Pick<OrganizationDetails, 'regions' | 'hubs'>;

export const MILEAGE: Column<Vehicle> = {
  key: 'mileage',
  name: 'Mileage',
  value: (vehicle) => mileageOf(vehicle) ?? 0,
  text: mileageText,
};

/** The columns for a fleet's vehicles. Regions and hubs are only known if the user has a role. */
export const vehicleColumns = (places?: PlaceNames): readonly Column<Vehicle>[] => [
  { ...field('label', 'Label'), breaks: 'anywhere' },
  { key: 'rename', name: '' },
  field('year', 'Year'),
  field('make', 'Make'),
  field('model', 'Model'),
  ...placeColumns(places),
  { ...field('vin', 'VIN'), breaks: 'nowhere' },
  {
    key: 'plate',
    name: 'Plate',
    value: ({ state = '', license = '' }) => `${state} ${license}`,
    text: ({ state = '', license = '' }) => `${license} ${state}`,
    breaks: 'nowhere',
  },
  MILEAGE,
  { key: 'health', name: 'Health', breaks: 'nowhere' },
];

/** A vehicle's name in messages. */
export const vehicleNameOf = (vehicle: Vehicle): string => vehicle.label || vehicleDisplay(vehicle);

type TextField = {
  [Key in keyof Vehicle]-?: Vehicle[Key] extends string | number | undefined ? Key : never;
}[keyof Vehicle];

/** A column that shows a field as it is. */
export const field = (key: TextField, name: string): Column<Vehicle> => ({
  key,
  name,
  value: (vehicle) => vehicle[key],
});

export const placeColumns = (places?: PlaceNames): readonly Column<Vehicle>[] =>
  places
    ? [
        { key: 'region', name: 'Region', value: ({ regionId }) => placeName(places.regions, regionId) },
        { key: 'hub', name: 'Hub', value: ({ hubId }) => placeName(places.hubs, hubId) },
      ]
    : [];

const placeName = (places: PlaceNames['regions'], id?: number) =>
  places?.find((place) => place.id === id)?.name ?? 'N/A';
