/**
 * Removes from an address everything with which its reader could sign in as the visitor: the parameters `token` and
 * `t`, and the link token behind "dynamic/" and "loginas/". Call this for every address that leaves the client.
 */
export function withoutSecrets(address: string): string {
  return address
    .replace(/(?<=\b(dynamic|loginas)\/)[^/?#]+/gi, ':token')
    .replace(/(?<=[?&])(token|t)=[^&#]*&?/gi, '')
    .replace(/[?&](?=#|$)/, '');
}
