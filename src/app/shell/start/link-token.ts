import { inject } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';

/**
 * Signs in whom a link's `token` names, before the first page asks who is there. The token leaves the visible
 * address at once.
 */
export async function takeLinkToken(): Promise<void> {
  const { href } = window.location;
  if (linkToken(href) === undefined) return;
  history.replaceState(history.state, '', withoutToken(href));
  await followToken(inject(AuthService), href);
}

/** Signs in whom the `token` of an address names, if it has a good one. */
export async function followToken(authService: AuthService, address: string): Promise<void> {
  const token = linkToken(address);
  if (token !== undefined && authService.tokenNotExpired(token)) await authService.replaceCurrentToken(token);
}

export function withoutToken(address: string): string {
  return address.replace(/(?<=[?&])token=[^&#]*&?/g, '').replace(/[?&](?=#|$)/g, '');
}

function linkToken(address: string): string | undefined {
  // In the phone app the parameters stand behind the "#".
  return Array.from(address.matchAll(/[?&]token=([^&#]*)/g)).at(-1)?.[1];
}
