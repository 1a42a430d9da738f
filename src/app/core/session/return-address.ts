import { Service } from '@angular/core';
import { withoutSecrets } from '../tracking/secret-free-address';

const PASSED_THROUGH =
  /^\/(login|loginas|dynamic|newaccount|forgotpassword|resetpassword|activateaccount|activatebootstrappedaccount|site-maintenance)(?=[/?#]|$)/;

/**
 * Pages on the way to others: those for visitors who want in, links that sign somebody in, the choice of a password and
 * the maintenance page. Nothing leads back to one, neither a sign-in nor the browser's "back", which would sign people
 * out again, or let the next one in.
 */
export function isPassedThrough(address: string): boolean {
  return PASSED_THROUGH.test(address);
}

/** Where the next sign-in leads back to; empty for nowhere. */
@Service()
export class ReturnAddress {
  private address = '';

  get(): string {
    return this.address;
  }

  /** An address that a sign-in cannot lead to changes nothing. */
  set(address: string): void {
    if (address === '' || canReturnTo(address)) this.address = address;
  }
}

/** "//host" and "/\host" lead out of this client, and a link would sign in whom it names. */
function canReturnTo(address: string): boolean {
  return /^\/(?![/\\])/.test(address) && !isPassedThrough(address) && withoutSecrets(address) === address;
}
