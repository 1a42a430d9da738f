import { Service } from '@angular/core';
import { withoutSecrets } from '../../platform/analytics/secret-free-address';

const PASSED_THROUGH =
  /^\/(login|loginas|dynamic|newaccount|forgotpassword|resetpassword|activateaccount|activatebootstrappedaccount|site-maintenance)(?=[/?#]|$)/;

/**
 * Returns whether a page is only a step on the way to others: pages for signing in, links that sign somebody in, the
 * choice of a password, and the maintenance page. Neither a sign-in nor the browser's "Back" leads to such a page
 * again: that would sign the user out, or sign in the next person at the device.
 */
export function isPassedThrough(address: string): boolean {
  return PASSED_THROUGH.test(address);
}

/** Holds the address of the page to which the next sign-in leads back. It is empty if there is none. */
@Service()
export class ReturnAddress {
  private address = '';

  get(): string {
    return this.address;
  }

  /** Ignores an address that a sign-in cannot lead to. */
  set(address: string): void {
    if (address === '' || canReturnTo(address)) this.address = address;
  }
}

/** "//host" and "/\host" lead out of this client. A link with a secret would sign in the user whom it names. */
function canReturnTo(address: string): boolean {
  return /^\/(?![/\\])/.test(address) && !isPassedThrough(address) && withoutSecrets(address) === address;
}
