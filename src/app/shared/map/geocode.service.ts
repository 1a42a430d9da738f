import { inject, Service } from '@angular/core';
import { SETTINGS } from '../../platform/settings';
import { consoleLog } from '../../platform/log';
import type { Position } from '../../platform/maps/map-widget';

/** Finds the coordinates of an address. */
@Service()
export class GeocodeService {
  private readonly outside = inject(SETTINGS).outside;

  /** Returns null for an unknown address. If the map service can't be reached, it throws a message for the user. */
  async getCoordinates(address: string): Promise<Position | null> {
    try {
      return await this.outside.locate(address);
    } catch (failure) {
      consoleLog(failure);
      throw "We can't reach the map service right now. Please refresh the page to follow your technician.";
    }
  }
}
