import { inject } from '@angular/core';
import { DevicePosition } from '../../platform/geolocation/device-position';
import { IpGeolocation } from '../../platform/geolocation/ip-geolocation';
import type { Position } from '../../platform/maps/map-widget';
import { MARKETS } from '../constants/markets';
import { SETTINGS } from '../../platform/settings';
import { isEmpty } from '../utilities/emptiness';
import { consoleLog } from '../../platform/log';
import { UtilitiesService } from '../utilities/utilities.service';
import { UserService } from './user.service';

/** `detectMarket` finds no market for a visitor who is more than a hundred miles from all of them. In metres. */
const FARTHEST = 160_934;

/**
 * Guesses in which market a new visitor is. A guess from the network address never replaces a market that is known by
 * then. The position of a phone does: it is exact.
 */
export async function detectMarket(): Promise<void> {
  const userService = inject(UserService);
  const utilitiesService = inject(UtilitiesService);
  const devicePosition = inject(DevicePosition);
  const ipGeolocation = inject(IpGeolocation);
  const { app } = inject(SETTINGS);
  const isKnown = () => !isEmpty(utilitiesService.getLocal('market'));
  if (isKnown()) return;

  if (app)
    void devicePosition
      .get({ enableHighAccuracy: false, timeout: 5_000, maximumAge: 0 })
      .then(async (position) => userService.setMarket(await nearestMarket(position)))
      .catch(() => undefined);

  try {
    const guess = await ipGeolocation.check();
    if (!guess) return;
    utilitiesService.setLocal('ip', guess.ip);
    if (!guess.position) return;
    const market = await nearestMarket(guess.position);
    if (!isKnown()) userService.setMarket(market);
  } catch (error) {
    consoleLog(error);
  }
}

async function nearestMarket(position: Position): Promise<string> {
  const { findNearest, getDistance } = await import('geolib');
  const nearest = findNearest(position, [...MARKETS]) as (typeof MARKETS)[number];
  return getDistance(position, nearest) > FARTHEST ? 'out_of_area' : nearest.market;
}
