export const LOCATION_TYPES = [
  { id: 1, name: 'Home' },
  { id: 2, name: 'Work' },
  { id: 3, name: 'Other' },
] as const;

export const PARKING_TYPES = [
  { id: 1, name: 'Garage' },
  { id: 2, name: 'Driveway' },
  { id: 3, name: 'Parking Lot' },
] as const;

/** Addresses are only searched for in this country. */
export const SEARCH_COUNTRY = 'us';
