import { Service } from '@angular/core';
import type { Position } from '../maps/map-widget';

/** Where the device is. In the phone app the shell's plugin takes the place of the browser's own service. */
@Service()
export class DevicePosition {
  /** Fails when the position is refused or takes too long. */
  get(options: PositionOptions): Promise<Position> {
    return new Promise((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }),
        reject,
        options,
      );
    });
  }
}
