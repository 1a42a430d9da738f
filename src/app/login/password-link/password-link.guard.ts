import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, UrlTree } from '@angular/router';
import { isEmpty } from '../../core/utilities/emptiness';
import { randomString } from '../../core/utilities/random';
import { CredentialStore } from '../../platform/credentials/credential-store';

/** A link that somebody has opened to choose a password. */
export interface OpenedLink {
  /** The entry of the browser's history knows the link by this id, so each tab finds its own. */
  readonly id: string;
  readonly token: string;
}

/**
 * Removes the token of a password link from the address, where it would stay in the browser's history and could be read
 * by analytics scripts. The token is stored with the credentials: a reload of the page still finds it, but nobody does
 * after a sign-out.
 */
export const passwordLinkGuard: CanActivateFn = async ({ queryParams }, { url }) => {
  const { t: token, ...others } = queryParams;
  if (isEmpty(token)) return true;
  const { root, fragment } = inject(Router).parseUrl(url);
  const address = new UrlTree(root, others, fragment);
  const linkId = randomString(20);
  await inject(CredentialStore).storeEntry(linkId, String(token));
  return new RedirectCommand(address, { replaceUrl: true, state: { linkId } });
};

/** Returns the link that leads to the page that is opening now, or null. */
export async function findOpenedLink(): Promise<OpenedLink | null> {
  const id: unknown = inject(Router).currentNavigation()?.extras.state?.['linkId'];
  if (typeof id !== 'string') return null;
  const token = await inject(CredentialStore).readEntry(id);
  return token ? { id, token } : null;
}
