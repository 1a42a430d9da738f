/*
 * Plays a service that locates a visitor: the expected access key gets a fixed place, another key
 * an error in the body, also with status 200.
 */
import type { Exchange } from '../exchange.ts';
import { sendJson } from '../http.ts';

/** Answers that the visitor is in Seattle. */
export function answerGeolocation({ response, url }: Exchange): void {
  if (url.searchParams.get('access_key') !== 'sandbox') {
    return sendJson(response, 200, { success: false, error: { code: 101, type: 'invalid_access_key' } });
  }
  sendJson(response, 200, {
    ip: '203.0.113.7',
    city: 'Seattle',
    region_code: 'WA',
    latitude: 47.6062,
    longitude: -122.3321,
  });
}
