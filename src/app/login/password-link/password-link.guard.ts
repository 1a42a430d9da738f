import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, UrlTree } from '@angular/router';
import { PASSWORD_LINK } from '../../core/session/session';
import { isEmpty } from '../../core/utilities/emptiness';
import { randomString } from '../../core/utilities/random';
import { CredentialStore } from '../../platform/credentials/credential-store';

interface KeptLink {
  /** The id under which the browser's history knows the link. */
  readonly linkId: string;
  readonly linkToken: string;
}

/**
 * Removes the token of a password link from the address, where it would stay in the browser's history and could be read
 * by analytics scripts. It is kept with the credentials: a reload of the page still finds it, but nobody does after a
 * sign-out.
 */
export const passwordLinkGuard: CanActivateFn = async ({ queryParams }, { url }) => {
  const { t: linkToken, ...others } = queryParams;
  if (isEmpty(linkToken)) return true;
  const { root, fragment } = inject(Router).parseUrl(url);
  const address = new UrlTree(root, others, fragment);
  const credentials = inject(CredentialStore);
  const linkId = randomString(20);
  credentials.set(PASSWORD_LINK, JSON.stringify({ linkId, linkToken } satisfies KeptLink));
  await credentials.settled();
  return new RedirectCommand(address, { replaceUrl: true, state: { linkId } });
};

/** The token with which the page that is opening now was reached; empty without a link. */
export function openedLinkToken(): string {
  const state = inject(Router).currentNavigation()?.extras.state;
  const kept = JSON.parse(inject(CredentialStore).get(PASSWORD_LINK) ?? 'null') as KeptLink | null;
  return kept && kept.linkId === state?.['linkId'] ? kept.linkToken : '';
}
