import type { Position } from './map-widget';

/** Uses the script's own geocoder, because the web service behind it refuses keys that belong to a web page. */
export async function locateWithGoogle(address: string): Promise<Position | null> {
  const { Geocoder } = await google.maps.importLibrary('geocoding');
  const { results } = await new Geocoder().geocode({ address, fulfillOnZeroResults: true });
  const location = results[0]?.geometry.location;
  return location ? { latitude: location.lat(), longitude: location.lng() } : null;
}
