import { inject } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';

/**
 * Signs in the user whom a link's `token` names, before the first page asks who is signed in. The token is removed from
 * the visible address at once.
 */
export async function signInFromLink(): Promise<void> {
  const { href } = window.location;
  if (linkToken(href) === undefined) return;
  history.replaceState(history.state, '', withoutToken(href));
  await followToken(inject(AuthService), href);
}

/** Signs in the user whom the `token` of an address names, if the token is valid. */
export async function followToken(authService: AuthService, address: string): Promise<void> {
  const token = linkToken(address);
  if (token !== undefined && authService.tokenNotExpired(token)) await authService.replaceCurrentToken(token);
}

export function withoutToken(address: string): string {
  return address.replace(/(?<=[?&])token=[^&#]*&?/g, '').replace(/[?&](?=#|$)/g, '');
}

function linkToken(address: string): string | undefined {
  // In the phone app the parameters come after the "#".
  return Array.from(address.matchAll(/[?&]token=([^&#]*)/g)).at(-1)?.[1];
}
