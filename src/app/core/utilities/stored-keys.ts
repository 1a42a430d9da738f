/**
 * All that `UtilitiesService` stores on the device, and how long each value stays there:
 *
 * - `device`: for good.
 * - `until sign-out`: until the next sign-out.
 * - `session`: until the session ends. It also stays while an administrator works in somebody else's account.
 * - `user`: until somebody else, or nobody, is signed in.
 * - `begun`: until the user signs out or somebody else signs in. It stays when a session ends by itself, since its user
 *   is expected back.
 *
 * Whatever the client stores about a user has to be a `user` or a `begun` key.
 */
const storedKeys = {
  deviceCodes: 'device',
  market: 'device',
  persistentKey: 'device',
  promoCodes: 'device',
  referrerId: 'device',
  referrerType: 'device',
  sessionKey: 'device',

  bookingHours: 'until sign-out',
  email: 'until sign-out',
  externalReferralId: 'until sign-out',
  extraParams: 'until sign-out',
  ip: 'until sign-out',
  location: 'until sign-out',
  locationId: 'until sign-out',
  prospect: 'until sign-out',
  prospectId: 'until sign-out',
  quote: 'until sign-out',
  scheduledTime: 'until sign-out',
  schedulerData: 'until sign-out',
  services: 'until sign-out',
  sharedLocation: 'until sign-out',
  urlVehicle: 'until sign-out',
  vehicle: 'until sign-out',
  vehicleId: 'until sign-out',

  // What a link says about the campaign that it belongs to.
  adgroup: 'until sign-out',
  adposition: 'until sign-out',
  creative: 'until sign-out',
  device: 'until sign-out',
  fbclid: 'until sign-out',
  gclid: 'until sign-out',
  keyword: 'until sign-out',
  matchtype: 'until sign-out',
  network: 'until sign-out',
  partner: 'until sign-out',
  referral_source: 'until sign-out',
  service: 'until sign-out',
  utm_campaign: 'until sign-out',
  utm_content: 'until sign-out',
  utm_id: 'until sign-out',
  utm_medium: 'until sign-out',
  utm_source: 'until sign-out',
  utm_term: 'until sign-out',

  currentAccountName: 'session',
  loginWithToken: 'session',
  overlordUserData: 'session',

  contactList: 'user',
  loginName: 'user',
  mileageUpdateStatus: 'user',
  selectedUserRole: 'user',
  userData: 'user',

  openRequests: 'begun',
  sentBookings: 'begun',
  sentPayments: 'begun',
} as const;

export type StoredKey = keyof typeof storedKeys;

export function storedKeysOf(lifetime: (typeof storedKeys)[StoredKey]): readonly StoredKey[] {
  return (Object.keys(storedKeys) as StoredKey[]).filter((key) => storedKeys[key] === lifetime);
}
