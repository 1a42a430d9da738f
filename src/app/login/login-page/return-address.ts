/** A request that failed on one of these leaves its address behind, too. Nobody wants to go on there once signed in. */
const FOR_VISITORS = /^\/(forgotpassword|newaccount|activatebootstrappedaccount)\b/;

/** The address if a sign-in can lead there, else "". "//host" and "/\host" lead out of this client. */
export function returnAddress(address: string): string {
  const isInside = /^\/(?![/\\])/.test(address);
  return isInside && !FOR_VISITORS.test(address) ? address : '';
}
