/*
 * Runs the detection twice against a stubbed address lookup, and reads the resulting market from
 * the user service.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { IpGeolocation } from '../../platform/geolocation/ip-geolocation';
import { detectMarket } from './detect-market';
import { UserService } from './user.service';

it.each([
  ['Seattle', { latitude: 47.608013, longitude: -122.335167 }, 'seattle'],
  ['the open sea', { latitude: 30, longitude: -150 }, 'out_of_area'],
])('finds the market of a first visit from %s, and only once', async (_, position, market) => {
  const check = vi.fn().mockResolvedValue({ ip: '203.0.113.9', position });
  TestBed.configureTestingModule({ providers: [{ provide: IpGeolocation, useValue: { check } }] });
  await TestBed.runInInjectionContext(detectMarket);
  expect(await firstValueFrom(TestBed.inject(UserService).market)).toBe(market);
  // The first run has left a market behind, so this one returns before the lookup; 'out_of_area'
  // counts as known, too.
  await TestBed.runInInjectionContext(detectMarket);
  expect(check).toHaveBeenCalledTimes(1);
});
