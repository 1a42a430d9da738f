import type { Position } from './map-widget';

/** Asks the sandbox, which knows where its technicians drive to. */
export async function locateInSandbox(address: string): Promise<Position | null> {
  const reply = await fetch(`${location.origin}/sandbox/geocode?${new URLSearchParams({ address })}`);
  return (await reply.json()) as Position | null;
}
