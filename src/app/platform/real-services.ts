/*
 * Loads the code of each real service with a dynamic import when it is asked for. The three
 * functions that need the map service also wait for its script, so nothing is made or called
 * before the script is there.
 */
import type { OutsideServices } from './outside-services';

export const realServices: OutsideServices = {
  async cardGateway() {
    const { BraintreeGateway } = await import('./card-gateway/braintree-gateway');
    return new BraintreeGateway();
  },
  async places() {
    // Both loads run side by side, and if either fails, the call rejects.
    const [{ GooglePlaces }] = await Promise.all([import('./maps/google-places'), loadMapService()]);
    return new GooglePlaces();
  },
  async mapWidget() {
    const [{ GoogleMapComponent }] = await Promise.all([
      import('./maps/google-map.component'),
      loadMapService(),
    ]);
    return GoogleMapComponent;
  },
  async locate(address) {
    const [{ locateWithGoogle }] = await Promise.all([import('./maps/google-geocoder'), loadMapService()]);
    return locateWithGoogle(address);
  },
};

async function loadMapService(): Promise<void> {
  const { loadGoogleMaps } = await import('./maps/google-maps-script');
  await loadGoogleMaps();
}
