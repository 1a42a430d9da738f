/*
 * Tests GooglePlaces against a stub of the script's places library, from typing to the details of
 * the chosen place. The stub records the requests, so the test can compare the session tokens sent
 * with them.
 */
import { GooglePlaces } from './google-places';

/**
 * For most parts of an address, the short text is the same as the long one.
 */
const component = (types: readonly string[], longText: string, shortText = longText) => ({
  types,
  longText,
  shortText,
});

describe('GooglePlaces', () => {
  const requests: { sessionToken: unknown }[] = [];

  /** Imitates the map service's script, which knows one address in Brooklyn. */
  beforeEach(() => {
    const place = {
      // The fields are filled in from the start, so there is nothing to fetch.
      fetchFields: () => Promise.resolve(),
      displayName: '12 Water Street',
      types: ['premise', 'street_address'],
      location: { lat: () => 40.7, lng: () => -73.9 },
      addressComponents: [
        component(['sublocality_level_1', 'sublocality', 'political'], 'Brooklyn'),
        component(['administrative_area_level_1', 'political'], 'New York', 'NY'),
        component(['country', 'political'], 'United States', 'US'),
        component(['postal_code'], '11201'),
      ],
    };
    const placePrediction = { placeId: 'water', text: { text: '12 Water Street' }, toPlace: () => place };
    const library = {
      AutocompleteSessionToken: class {},
      AutocompleteSuggestion: {
        // Answers any text with the same suggestion, whose id "water" leads back to the place
        // above.
        fetchAutocompleteSuggestions: async (request: { sessionToken: unknown }) => {
          requests.push(request);
          return { suggestions: [{ placePrediction }] };
        },
      },
    };
    vi.stubGlobal('google', { maps: { importLibrary: () => Promise.resolve(library) } });
  });

  afterEach(() => vi.unstubAllGlobals());

  it('reads the parts of a chosen address and starts a new session after it', async () => {
    const places = new GooglePlaces();
    await places.suggest('12', 'us');
    const [suggestion] = await places.suggest('12 wa', 'us');
    // The address has no locality, so the city comes from the sublocality. State and country are
    // the short forms, "NY" and "US".
    await expect(places.details(suggestion?.id ?? '')).resolves.toEqual({
      name: '12 Water Street',
      city: 'Brooklyn',
      state: 'NY',
      zip: '11201',
      country: 'US',
      latitude: 40.7,
      longitude: -73.9,
      streetAddress: true,
      bareStreet: false,
    });
    await places.suggest('7', 'us');

    // The tokens are compared by identity: the first two requests share one, and the request after
    // details() has another.
    const [first, second, third] = requests.map(({ sessionToken }) => sessionToken);
    expect(second).toBe(first);
    expect(third).not.toBe(first);
  });
});
