import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, UrlTree } from '@angular/router';
import { PASSWORD_LINK } from '../../core/session/session';
import { isEmpty } from '../../core/utilities/emptiness';
import { randomString } from '../../core/utilities/random';
import { CredentialStore } from '../../platform/credentials/credential-store';

interface KeptLink {
  /** Names the link in the browser's history. */
  readonly linkId: string;
  readonly linkToken: string;
}

/**
 * Takes the token of a password link off the address, where the browser's history would keep it and analytics
 * scripts would read it. A reload of the page finds it among the credentials, and nobody does who comes back to the
 * page after a sign-out.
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
