import type { IncomingMessage, ServerResponse } from 'node:http';
import type { World } from './world.ts';

/** One request, and what is needed to answer it. */
export interface Exchange {
  readonly request: IncomingMessage;
  readonly response: ServerResponse;
  readonly url: URL;
  readonly world: World;
}
