import { inject, Service } from '@angular/core';
import { SETTINGS } from '../settings';
import type { Position } from '../maps/map-widget';

export interface IpLocation {
  readonly ip: string;
  /** Missing when the service cannot place the visitor. */
  readonly position?: Position;
}

/** A web service that guesses where a visitor is, from their network address. */
@Service()
export class IpGeolocation {
  private readonly settings = inject(SETTINGS);

  /** Returns null if the service doesn't even know the network address, and fails if it cannot be reached. */
  async check(): Promise<IpLocation | null> {
    const { ipGeolocationUrl, ipGeolocationKey } = this.settings;
    const key = encodeURIComponent(ipGeolocationKey);
    // The HTTP client is not used here, because its requests contain what only the backend may read.
    const response = await fetch(`${ipGeolocationUrl}/check?access_key=${key}`);
    const reply = (await response.json()) as Partial<Position & { ip: string }> | null;
    if (!reply?.ip) return null;
    const { ip, latitude, longitude } = reply;
    const placed = typeof latitude === 'number' && typeof longitude === 'number';
    return { ip, ...(placed && { position: { latitude, longitude } }) };
  }
}
