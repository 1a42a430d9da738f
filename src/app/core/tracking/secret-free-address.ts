/**
 * The address without what would let its reader sign in as the visitor: the parameters `token` and `t`, and
 * the link token behind "dynamic/" and "loginas/". Whatever leaves the client with an address in it passes here.
 */
export function withoutSecrets(address: string): string {
  return address
    .replace(/(?<=\b(dynamic|loginas)\/)[^/?#]+/gi, ':token')
    .replace(/(?<=[?&])(token|t)=[^&#]*&?/gi, '')
    .replace(/[?&](?=#|$)/, '');
}
