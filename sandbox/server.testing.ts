/*
 * Starts a sandbox as soon as it is imported and closes it after the tests. The import completes
 * only once the server listens, so the host is already known when a test first uses it.
 */
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { after } from 'node:test';
import { createSandbox } from './server.ts';

/**
 * Port 0 lets the system choose a free port, so test files can run side by side.
 */
const server = createSandbox('no-client').listen(0, 'localhost');
await once(server, 'listening');
after(() => server.close());

/** The host and port of the sandbox that runs for a test file. */
export const host = `localhost:${(server.address() as AddressInfo).port}`;

export const client = `Basic ${btoa('sandbox-client:sandbox-client')}`;
export const bearer = (token: string) => `Bearer ${token}`;

export async function post(
  path: string,
  body: object,
  authorization: string,
  headers: Record<string, string> = {},
) {
  const reply = await fetch(`http://${host}/sandbox/api${path}`, {
    method: 'POST',
    headers: { authorization, ...headers },
    body: JSON.stringify(body),
  });
  return { status: reply.status, body: (await reply.json()) as Record<string, unknown> };
}
