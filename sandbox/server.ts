/*
 * Serves HTTP requests by sending each to one handler, chosen by the start of its path. The
 * handler receives the request, the response, the parsed address and the world of the visitor, so
 * it needs no state of its own to tell visitors apart. Sockets for vehicle look-ups share the same
 * worlds.
 */
import type { IncomingMessage, Server, ServerResponse } from 'node:http';
import { createServer } from 'node:http';
import { ownValue } from '../src/app/core/utilities/records.ts';
import { answerBackend } from './backend/door.ts';
import { clientFiles } from './client-files.ts';
import { answerStaff } from './backend/staff.ts';
import type { Exchange } from './exchange.ts';
import { send, sendJson } from './http.ts';
import { answerIdentity } from './identity/door.ts';
import { answerGeocode } from './outside/geocode.ts';
import { answerGeolocation } from './outside/geolocation.ts';
import { answerDashboard, answerSite, followLink } from './outside/pages.ts';
import { answerPhoneApp } from './outside/phone-app.ts';
import { answerPhotos } from './outside/photos.ts';
import { connectVehicleLookups } from './outside/vehicle-lookups.ts';
import { Worlds } from './world.ts';

type Door = (exchange: Exchange) => void | Promise<void>;

const doors: Readonly<Record<string, Door>> = {
  api: answerBackend,
  migrated: answerBackend,
  staff: answerStaff,
  identity: answerIdentity,
  geolocation: answerGeolocation,
  geocode: answerGeocode,
  cards: ({ response }) => sendJson(response, 200, {}),
  photos: answerPhotos,
  site: answerSite,
  links: followLink,
  outbox: ({ response, world }) => sendJson(response, 200, world.outbox.messages),
};

/** What the client's own host serves beside the client. */
const neighbours: Readonly<Record<string, Door>> = {
  'cordova.js': answerPhoneApp,
  fleet3: answerDashboard,
};

/** Serves the client and everything that it talks to, on one port. */
export function createSandbox(clientFolder: string): Server {
  const worlds = new Worlds();
  const answerClient = clientFiles(clientFolder);

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', 'http://localhost');
    const [, first, name = ''] = url.pathname.split('/');
    // For /sandbox/api/user/getcontacts, the first part is "sandbox" and the name is "api".
    // Outside /sandbox, /fleet3 goes to the dashboard and other paths go to the client's files. An
    // unknown name under /sandbox gets a 404, never a page of the client.
    const door = first === 'sandbox' ? ownValue(doors, name) : (ownValue(neighbours, first) ?? answerClient);
    if (!door) return send(response, 404, 'text/plain', `The sandbox has nothing at ${url.pathname}`);
    // Awaiting the door brings a late failure to the same catch as an immediate one.
    await door({ request, response, url, world: worlds.of(request) });
  }

  const server = createServer((request, response) => {
    answer(request, response).catch((failure: unknown) => {
      console.error(`${request.method} ${request.url}`, failure);
      // Once the headers are sent, the status can't change any more, so breaking the connection is
      // the only way to show that the reply is incomplete.
      if (!response.headersSent)
        send(response, 500, 'text/plain', 'The sandbox failed; its output says why.');
      else response.destroy();
    });
  });
  connectVehicleLookups(server, (request) => worlds.of(request).lookups);
  return server;
}
