/*
 * Answers searches from a fixed list in memory, without a request. A suggestion carries the name
 * of its place as `id`, and `details` finds the place again by exactly this name, so the names in
 * the list have to be unique. The list holds raw `types`, from which `kindOf` works out the two
 * flags of a `Place`.
 */
import { kindOf, Place, Places, PlaceSuggestion } from './places';

type SandboxPlace = Omit<Place, 'streetAddress' | 'bareStreet'> & { readonly types: readonly string[] };

// Houses as the map service describes them: for most, "street_address" is missing, or is not the first type.
const seattle = { city: 'Seattle', state: 'WA', country: 'US', types: ['premise'] };
/**
 * Entries spread this first, so that their own `city` or `types` replace the ones given here.
 */
const phoenix = { city: 'Phoenix', state: 'AZ', country: 'US', types: ['premise', 'street_address'] };

/** The last place of each city lies outside the service area. */
const places: readonly SandboxPlace[] = [
  { ...seattle, name: '1200 Pine Street', zip: '98101', latitude: 47.6145, longitude: -122.3285 },
  { ...seattle, name: '400 Alder Street', zip: '98104', latitude: 47.6049, longitude: -122.3264 },
  { ...seattle, name: '5210 Ballard Avenue', zip: '98107', latitude: 47.6663, longitude: -122.3836 },
  {
    ...seattle,
    types: ['route'],
    name: 'Rainier Avenue South',
    zip: '98118',
    latitude: 47.5553,
    longitude: -122.2846,
  },
  {
    ...seattle,
    types: ['park', 'tourist_attraction', 'point_of_interest', 'establishment'],
    name: 'Green Lake Park',
    zip: '98115',
    latitude: 47.6807,
    longitude: -122.3286,
  },
  {
    ...seattle,
    name: '18 Lighthouse Road',
    city: 'Neah Bay',
    zip: '98357',
    latitude: 48.3681,
    longitude: -124.6249,
  },
  { ...phoenix, name: '100 Saguaro Street', zip: '85004', latitude: 33.4512, longitude: -112.0689 },
  { ...phoenix, name: '2300 Camelback Road', zip: '85016', latitude: 33.5093, longitude: -112.0329 },
  {
    ...phoenix,
    types: ['route'],
    name: 'Indian School Road',
    zip: '85018',
    latitude: 33.4949,
    longitude: -111.9879,
  },
  {
    ...phoenix,
    name: '75 Desert View Drive',
    city: 'Page',
    zip: '86040',
    latitude: 36.9147,
    longitude: -111.4558,
  },
];

/** Stands in for the map service's places in the sandbox, and knows a handful of them. */
export class SandboxPlaces implements Places {
  readonly source = 'Sandbox Maps';

  async suggest(text: string, country: string, onlyAddresses = false): Promise<readonly PlaceSuggestion[]> {
    const typed = text.trim().toLowerCase();
    // Every text includes the empty one, so blank input would otherwise suggest the country's
    // first places.
    if (!typed) return [];
    // The whole suggestion is searched, not only the name: "seattle" finds the five places in that
    // city, and four with `onlyAddresses`, which drops the park but keeps streets without a house
    // number.
    return places
      .filter((place) => place.country.toLowerCase() === country.toLowerCase())
      .filter(({ types }) => !onlyAddresses || !types.includes('establishment'))
      .map((place) => ({ id: place.name, text: `${place.name}, ${place.city}, ${place.state}, USA` }))
      .filter((suggestion) => suggestion.text.toLowerCase().includes(typed))
      .slice(0, 5);
  }

  async details(id: string): Promise<Place | null> {
    const place = places.find(({ name }) => name === id);
    if (!place) return null;
    // `types` is not part of a `Place`, so it is taken out here. For "Rainier Avenue South" the
    // flags become `streetAddress: false` and `bareStreet: true`.
    const { types, ...rest } = place;
    return { ...rest, ...kindOf(types) };
  }
}
