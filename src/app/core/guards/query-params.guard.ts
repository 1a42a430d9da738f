import { inject, Service } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router, UrlTree } from '@angular/router';
import { Angulartics2GoogleTagManager } from 'angulartics2';
import { AuthService } from '../session/auth.service';
import { withoutSecrets } from '../../platform/analytics/secret-free-address';
import { UserService } from '../user/user.service';
import { UtilitiesService } from '../utilities/utilities.service';
import type { StoredKey } from '../utilities/stored-keys';
import { isEmpty } from '../utilities/emptiness';
import { ownValue } from '../utilities/records';

/** The fields of a visitor's record that a link can fill. */
const contactFields = [
  ['referralsource', 'referralSource'],
  ['firstname', 'firstName'],
  ['lastname', 'lastName'],
  ['zip', 'zip'],
  ['phone', 'phone'],
] as const;

const vehicleFields = [
  'vin',
  'year',
  'make',
  'model',
  'trim',
  'engine',
  'transmission',
  'drivetrain',
] as const;

/**
 * The key under which a campaign value is stored, and the parameters that may contain it. The first one present wins.
 */
const campaignParams: readonly (readonly [key: StoredKey, ...params: string[]])[] = [
  ['utm_source', 'source', 'utm_source'],
  ['utm_medium', 'utm_medium'],
  ['utm_term', 'utm_term'],
  ['utm_campaign', 'campaign', 'utm_campaign'],
  ['utm_content', 'utm_content'],
  ['utm_term', 'keyword'],
  ['gclid', 'gclid'],
  ['fbclid', 'fbclid'],
  ['adgroup', 'adgroup'],
  ['adposition', 'adposition'],
  ['network', 'network'],
  ['matchtype', 'matchtype'],
  ['device', 'device'],
  ['creative', 'creative'],
  ['partner', 'partner'],
];

/** Old links name a service by a number. */
const servicePages: Readonly<Partial<Record<string, string>>> = {
  1: '/services/brake-pad-replacement',
  2: '/mobile-mechanic',
  3: '/fleet-management',
  4: '/services/no-start',
  7: '/services/oil-change',
  8: '/services/alternator-replacement',
  9: '/services/water-pump-replacement',
  10: '/services/diagnostic',
  14: '/services/starter-replacement',
  15: '/services/battery-replacement',
  16: '/services/ac-recharge',
  19: '/services/valve-cover-gasket-replacement',
};

/** Pages to which links with a numbered service never led. They are opened without any change. */
const pagesWithoutServiceLinks = /^\/(promo|p|riviva)(?=[/?#]|$)/;

type LinkParams = Map<string, string>;

/** Remembers whether the address that the client was opened with has been evaluated. */
@Service()
export class Arrival {
  isEvaluated = false;
}

/** Stores what a link says about its visitor: where they come from, who they are and what they want. */
export const queryParamsGuard: CanActivateFn = (route, { url }) => {
  const router = inject(Router);
  const utilitiesService = inject(UtilitiesService);
  const address = router.parseUrl(url);

  // When another guard redirects the visitor, the router starts again with an address that may lack the link's
  // parameters. If that address were evaluated, too, it would clear what has just been stored.
  const arrival = inject(Arrival);
  const isWrapperRoute = route.url.length === 0;
  if (isWrapperRoute && arrival.isEvaluated) return true;
  if (Object.keys(address.queryParams).join() === 'passThrough') return true;

  const { queryParamMap } = router.parseUrl(withoutSecrets(url));
  const params: LinkParams = new Map(queryParamMap.keys.map((name) => [name, queryParamMap.get(name) ?? '']));
  inject(Angulartics2GoogleTagManager).pushLayer(Object.fromEntries(params));

  // A "+" arrives as a blank if the link does not encode it.
  const email = params.get('email')?.trim().replaceAll(' ', '+');
  if (email !== undefined) {
    utilitiesService.setLocal('email', email);
    // Pages that need the e-mail address themselves find it in the navigation's state.
    return new RedirectCommand(withoutEmail(address), { state: { email } });
  }

  if (!inject(AuthService).loggedIn()) prefillVisitor(params);
  storeVehicle(params);
  storeCampaign(params);
  const rest: Readonly<Partial<Record<string, string>>> = Object.fromEntries(
    Array.from(params, ([name, value]) => [lettersAndDigits(name), lettersAndDigits(value)]),
  );
  utilitiesService.setRecord('extraParams', rest);
  arrival.isEvaluated ||= isWrapperRoute;

  const service = rest['service'];
  if (service === undefined || pagesWithoutServiceLinks.test(url)) return true;
  utilitiesService.setLocal('service', service);
  const page = ownValue(servicePages, service);
  if (page === undefined) return true;
  return new RedirectCommand(router.createUrlTree([page], { queryParams: rest }), { replaceUrl: true });
};

function withoutEmail({ root, queryParams, fragment }: UrlTree): UrlTree {
  const others = Object.entries(queryParams).filter(([name]) => name.toLowerCase() !== 'email');
  return new UrlTree(root, Object.fromEntries(others), fragment);
}

function prefillVisitor(params: LinkParams): void {
  const userService = inject(UserService);
  const utilitiesService = inject(UtilitiesService);
  const user = userService.user();
  const prefilled: Partial<Record<(typeof contactFields)[number][1], string>> = {};
  for (const [param, field] of contactFields) {
    const value = extract(params, param);
    if (value === undefined) continue;
    if (param === 'referralsource') utilitiesService.setLocal('referral_source', value);
    if (isEmpty(user[field])) prefilled[field] = value;
  }
  userService.updateUserData(prefilled);
}

function storeVehicle(params: LinkParams): void {
  const given = vehicleFields.filter((field) => params.has(field));
  const vehicle = Object.fromEntries(given.map((field) => [field, extract(params, field)]));
  inject(UtilitiesService).setRecord('urlVehicle', vehicle);
}

function storeCampaign(params: LinkParams): void {
  const utilitiesService = inject(UtilitiesService);
  for (const [key, ...names] of campaignParams) {
    const name = names.find((candidate) => params.has(candidate));
    const value = name && extract(params, name);
    if (value !== undefined) utilitiesService.setLocal(key, value);
  }
  const market = extract(params, 'market');
  if (market !== undefined) inject(UserService).setMarket(market);
}

function extract(params: LinkParams, name: string): string | undefined {
  const value = params.get(name);
  params.delete(name);
  return value;
}

function lettersAndDigits(text: string): string {
  return text.replace(/[^a-z0-9]/gi, '');
}
