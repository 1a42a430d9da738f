import type { TokenClaims } from './token-claims';

/** Returns a token with these claims. It is valid for an hour unless they say otherwise. */
export function tokenOf(claims: TokenClaims | Readonly<Record<string, unknown>>): string {
  const payload = JSON.stringify({ exp: Math.floor(Date.now() / 1000) + 3600, ...claims });
  const bytes = Array.from(new TextEncoder().encode(payload), (byte) => String.fromCharCode(byte));
  const encoded = btoa(bytes.join('')).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');
  return `header.${encoded}.signature`;
}
