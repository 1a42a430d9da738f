/** The address if it is a page of this client, else "". "//host" and "/\host" lead to another host. */
export function insideClient(address: string): string {
  return /^\/(?![/\\])/.test(address) ? address : '';
}
