import type { Exchange } from '../exchange.ts';
import { sendJson } from '../http.ts';

/** Sends a position for every address that has a zip code, somewhere around the middle of Seattle. */
export function answerGeocode({ response, url }: Exchange): void {
  const address = url.searchParams.get('address') ?? '';
  sendJson(response, 200, /\b\d{5}\b/.test(address) ? placeOf(address) : null);
}

/** Returns the same position for an address every time, and hardly ever the same one for two addresses. */
export function placeOf(address: string) {
  const spread = [...address.toLowerCase()].reduce(
    (sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 997,
    7,
  );
  return { latitude: 47.58 + spread / 15000, longitude: -122.35 + (spread % 100) / 1500 };
}
