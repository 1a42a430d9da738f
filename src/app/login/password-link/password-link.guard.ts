import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, UrlTree } from '@angular/router';
import { isEmpty } from '../../core/utilities/emptiness';

/**
 * Takes the token of a password link off the address, where the browser's history would keep it and analytics
 * scripts would read it. The page finds it in the state of the navigation, which outlives a reload.
 */
export const passwordLinkGuard: CanActivateFn = ({ queryParams }, { url }) => {
  const { t: linkToken, ...others } = queryParams;
  if (isEmpty(linkToken)) return true;
  const { root, fragment } = inject(Router).parseUrl(url);
  const address = new UrlTree(root, others, fragment);
  return new RedirectCommand(address, { replaceUrl: true, state: { linkToken } });
};

/** The token with which the page that is opening now was reached; empty without a link. */
export function openedLinkToken(): string {
  const state = inject(Router).currentNavigation()?.extras.state;
  return typeof state?.['linkToken'] === 'string' ? state['linkToken'] : '';
}
