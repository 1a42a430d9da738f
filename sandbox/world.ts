import type { IncomingMessage } from 'node:http';
import { Records } from './backend/records.ts';
import { cookie } from './http.ts';
import { Identity } from './identity/identity.ts';
import { Logins } from './logins.ts';
import { Outbox } from './outbox.ts';
import { VehicleLookups } from './outside/vehicle-lookups.ts';

/** Everything that one visitor of the sandbox sees and changes. */
export class World {
  readonly outbox = new Outbox();
  readonly logins = new Logins();
  readonly identity = new Identity(this.logins, this.outbox);
  readonly records = new Records();
  readonly photos = new Map<string, Buffer>();
  /** The tokens of links that work only once, and have been opened. */
  readonly usedLinks = new Set<string>();
  readonly lookups = new VehicleLookups();
}

/** Finds a visitor by the cookie "sandbox". All requests without this cookie belong to the same visitor. */
export class Worlds {
  readonly #worlds = new Map<string, World>();

  of(request: IncomingMessage): World {
    const key = cookie(request, 'sandbox');
    const world = this.#worlds.get(key) ?? new World();
    this.#worlds.set(key, world);
    return world;
  }
}
