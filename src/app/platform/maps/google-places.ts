/*
 * Suggests places for typed text and looks up the chosen one, using the Google Maps script, which
 * must be loaded before. suggest() remembers the predictions that it returns, and details() finds
 * the chosen one among them by its id. Both share a session token, which lasts from the first
 * suggestion to the choice.
 */
import { kindOf, Place, Places, PlaceSuggestion } from './places';

const ADDRESS_TYPES = ['street_address', 'premise', 'subpremise', 'route'];

export class GooglePlaces implements Places {
  readonly source = 'Google Maps';
  /** Identifies all suggestions up to the choice of a place, because the service charges them as one session. */
  private session?: google.maps.places.AutocompleteSessionToken;
  /**
   * Keeps the predictions of earlier texts as well, so a choice from an older list still works.
   */
  private readonly predictions = new Map<string, google.maps.places.PlacePrediction>();

  async suggest(text: string, country: string, onlyAddresses = false): Promise<readonly PlaceSuggestion[]> {
    // Blank text sends no request and opens no session.
    if (!text.trim()) return [];
    const { AutocompleteSessionToken, AutocompleteSuggestion } = await google.maps.importLibrary('places');
    const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({
      input: text,
      includedRegionCodes: [country],
      includedPrimaryTypes: onlyAddresses ? ADDRESS_TYPES : [],
      sessionToken: (this.session ??= new AutocompleteSessionToken()),
    });
    // Drops suggestions that carry no place prediction.
    const predictions = suggestions.flatMap(({ placePrediction }) => placePrediction ?? []);
    for (const prediction of predictions) this.predictions.set(prediction.placeId, prediction);
    return predictions.map(({ placeId, text }) => ({ id: placeId, text: text.text }));
  }

  async details(id: string): Promise<Place | null> {
    const place = this.predictions.get(id)?.toPlace();
    if (!place) return null;
    // Session and predictions go before the wait, so text typed meanwhile starts a new session. A
    // second call with the same id returns null, even if fetching the fields fails.
    this.session = undefined;
    this.predictions.clear();
    await place.fetchFields({ fields: ['displayName', 'addressComponents', 'location', 'types'] });
    return place.location ? toPlace(place, place.location) : null;
  }
}

function toPlace(place: google.maps.places.Place, location: google.maps.LatLng): Place {
  // Takes the last part of the address that has one of the types; the order of the arguments
  // doesn't matter.
  const component = (...types: readonly string[]) =>
    place.addressComponents?.findLast((part) => part.types.some((type) => types.includes(type)));
  return {
    name: place.displayName ?? '',
    city: component('locality', 'sublocality_level_1')?.longText ?? '',
    state: component('administrative_area_level_1')?.shortText ?? '',
    zip: component('postal_code')?.shortText ?? '',
    country: component('country')?.shortText ?? '',
    latitude: location.lat(),
    longitude: location.lng(),
    ...kindOf(place.types ?? []),
  };
}
