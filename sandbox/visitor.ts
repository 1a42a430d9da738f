import type { IncomingMessage } from 'node:http';
import { Records } from './backend/records.ts';
import { cookie } from './http.ts';
import { Identity } from './identity/identity.ts';
import { Logins } from './logins.ts';
import { Outbox } from './outbox.ts';
import { VehicleLookups } from './outside/vehicle-lookups.ts';

/** Everything that one visitor of the sandbox sees and changes. */
export class Visitor {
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
export class Visitors {
  readonly #visitors = new Map<string, Visitor>();

  of(request: IncomingMessage): Visitor {
    const key = cookie(request, 'sandbox');
    const visitor = this.#visitors.get(key) ?? new Visitor();
    this.#visitors.set(key, visitor);
    return visitor;
  }
}
