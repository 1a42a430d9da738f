import type { IncomingMessage, Server } from 'node:http';
import type { WebSocket } from 'ws';
import { WebSocketServer } from 'ws';
import { readValidToken } from '../tokens.ts';

interface Command {
  readonly action: 'subscribe' | 'unsubscribe' | 'ack';
  readonly event?: { readonly name: string; readonly params?: Readonly<Record<string, string>> };
  readonly token?: string | null;
}

/** Sends the results of vehicle look-ups to the clients that have subscribed to them. */
export class VehicleLookups {
  readonly #subscriptions = new Map<WebSocket, string>();

  answer(socket: WebSocket, { action, event, token }: Command): void {
    // The client sends this to keep the connection open, and expects no answer.
    if (action === 'ack') return;
    const signedIn = !!token && readValidToken(token) !== null;
    if (action === 'subscribe' && signedIn) {
      // The identifier comes as a parameter, or at the end of the name when the client subscribes again.
      this.#subscriptions.set(socket, event?.params?.['socketEventIdentifier'] ?? event?.name ?? '');
      return this.#reply(socket, 'subscribed');
    }
    this.#subscriptions.delete(socket);
    this.#reply(socket, action === 'subscribe' ? 'disconnected' : 'unsubscribed');
  }

  unsubscribe(socket: WebSocket): void {
    this.#subscriptions.delete(socket);
  }

  /** Sends what was found for one vehicle of a look-up. */
  report(identifier: string, body: { readonly vehicle: object; readonly success: boolean }): void {
    for (const socket of this.#listeningTo(identifier)) socket.send(JSON.stringify({ body }));
  }

  /** Ends the subscription, because the look-up has no further results. */
  finish(identifier: string): void {
    for (const socket of this.#listeningTo(identifier)) this.answer(socket, { action: 'unsubscribe' });
  }

  /** Breaks the connection, as if the phone were in a tunnel. */
  lose(identifier: string): void {
    for (const socket of this.#listeningTo(identifier)) socket.terminate();
  }

  #listeningTo(identifier: string): readonly WebSocket[] {
    return [...this.#subscriptions].filter(([, name]) => name.endsWith(identifier)).map(([socket]) => socket);
  }

  #reply(socket: WebSocket, response: 'subscribed' | 'unsubscribed' | 'disconnected'): void {
    socket.send(JSON.stringify({ response }));
  }
}

export function connectVehicleLookups(
  server: Server,
  lookupsOf: (request: IncomingMessage) => VehicleLookups,
): void {
  const sockets = new WebSocketServer({ noServer: true });
  server.on('upgrade', (request, stream, head) => {
    if (request.url !== '/sandbox/vehicles') {
      stream.destroy();
      return;
    }
    sockets.handleUpgrade(request, stream, head, (socket) => {
      const lookups = lookupsOf(request);
      socket.on('message', (data) => {
        try {
          lookups.answer(socket, JSON.parse(String(data)) as Command);
        } catch {
          socket.close(1007, 'Not a command');
        }
      });
      socket.on('error', () => socket.terminate());
      socket.on('close', () => lookups.unsubscribe(socket));
    });
  });
}
