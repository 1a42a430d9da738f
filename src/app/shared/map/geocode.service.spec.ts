/*
 * Requests an address through the service, answers the HTTP exchange by hand, and checks both the
 * query parameter that was sent and the coordinates that come back.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { SETTINGS } from '../../core/settings';
import { GeocodeService } from './geocode.service';

const results = [{ geometry: { location: { lat: 47.6, lng: -122.3 } } }];

it.each([
  ['OK', results],
  ['ZERO_RESULTS', []],
])('sends the address whole and takes a reply with status %s', async (status, expected) => {
  // Both replies carry the same results, so only the status can explain the empty list expected
  // for ZERO_RESULTS.
  const settings = { geocodingUrl: 'https://maps.example/geocode', googleMapsKey: 'key' };
  TestBed.configureTestingModule({ providers: [{ provide: SETTINGS, useValue: settings }] });
  const answer = firstValueFrom(TestBed.inject(GeocodeService).getCoordinates('5 A&B St #2+3'));
  const [exchange] = TestBed.inject(HttpTestingController).match(() => true);
  exchange.flush({ status, results });

  // Left unescaped, "&" would end the parameter, "#" would start the fragment and "+" would be
  // read as a space.
  const address = new URL(exchange.request.urlWithParams).searchParams.get('address');
  expect(address).toBe('5 A&B St #2+3');
  await expect(answer).resolves.toEqual(expected);
});
