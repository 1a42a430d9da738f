import { inject, Service } from '@angular/core';
import { SETTINGS } from '../../core/settings';
import type { Position } from '../maps/map-widget';

export interface IpLocation {
  readonly ip: string;
  /** Missing when the service cannot place the visitor. */
  readonly position?: Position;
}

/** A web service that guesses from the visitor's address on the network where the visitor is. */
@Service()
export class IpGeolocation {
  private readonly settings = inject(SETTINGS);

  /** Answers null when the service does not even know the address, and fails when it cannot be reached. */
  async check(): Promise<IpLocation | null> {
    const { ipGeolocationUrl, ipGeolocationKey } = this.settings;
    const key = encodeURIComponent(ipGeolocationKey);
    // Not through the HTTP client, whose requests carry what is meant for the backend.
    const response = await fetch(`${ipGeolocationUrl}/check?access_key=${key}`);
    const reply = (await response.json()) as Partial<Position & { ip: string }> | null;
    if (!reply?.ip) return null;
    const { ip, latitude, longitude } = reply;
    const placed = typeof latitude === 'number' && typeof longitude === 'number';
    return { ip, ...(placed && { position: { latitude, longitude } }) };
  }
}
