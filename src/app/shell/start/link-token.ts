import { inject } from '@angular/core';
import { AuthService } from '../../core/session/auth.service';

/**
 * Signs in whom a link's `token` names, before the first page asks who is there. The token leaves the visible
 * address at once.
 */
export async function takeLinkToken(): Promise<void> {
  const { href } = window.location;
  // In the phone app the parameters stand behind the "#".
  const [, token] = Array.from(href.matchAll(/[?&]token=([^&#]*)/g)).at(-1) ?? [];
  if (token === undefined) return;

  history.replaceState(history.state, '', withoutToken(href));
  const authService = inject(AuthService);
  if (authService.tokenNotExpired(token)) await authService.replaceCurrentToken(token);
}

function withoutToken(address: string): string {
  return address.replace(/(?<=[?&])token=[^&#]*&?/g, '').replace(/[?&](?=#|$)/g, '');
}
