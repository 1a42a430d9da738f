import { Service } from '@angular/core';
import type { Position } from '../maps/map-widget';

/** Finds out where the device is. In the phone app, the shell's plugin replaces the browser's own service. */
@Service()
export class DevicePosition {
  /** Fails if the position is refused or takes too long. */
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
