/**
 * All that `UtilitiesService` stores on the device, and how long each value stays there:
 *
 * - `device`: for good.
 * - `visit`: until the next sign-out.
 * - `session`: until the session ends. It also stays while an administrator works in somebody else's account.
 * - `user`: until somebody else, or nobody, is signed in.
 *
 * Whatever the client stores about a user has to be a `user` key.
 */
const storedKeys = {
  deviceCodes: 'device',
  market: 'device',
  persistentKey: 'device',
  promoCodes: 'device',
  referrerId: 'device',
  referrerType: 'device',
  sessionKey: 'device',

  bookingHours: 'visit',
  email: 'visit',
  externalReferralId: 'visit',
  extraParams: 'visit',
  ip: 'visit',
  location: 'visit',
  locationId: 'visit',
  prospect: 'visit',
  prospectId: 'visit',
  quote: 'visit',
  scheduledTime: 'visit',
  schedulerData: 'visit',
  services: 'visit',
  sharedLocation: 'visit',
  urlVehicle: 'visit',
  vehicle: 'visit',
  vehicleId: 'visit',

  // What a link says about the campaign that it belongs to.
  adgroup: 'visit',
  adposition: 'visit',
  creative: 'visit',
  device: 'visit',
  fbclid: 'visit',
  gclid: 'visit',
  keyword: 'visit',
  matchtype: 'visit',
  network: 'visit',
  partner: 'visit',
  referral_source: 'visit',
  service: 'visit',
  utm_campaign: 'visit',
  utm_content: 'visit',
  utm_id: 'visit',
  utm_medium: 'visit',
  utm_source: 'visit',
  utm_term: 'visit',

  currentAccountName: 'session',
  loginWithToken: 'session',
  overlordUserData: 'session',

  contactList: 'user',
  loginName: 'user',
  mileageUpdateStatus: 'user',
  openRequests: 'user',
  selectedUserRole: 'user',
  sentBookings: 'user',
  sentPayments: 'user',
  userData: 'user',
} as const;

export type StoredKey = keyof typeof storedKeys;

export function storedKeysOf(lifetime: (typeof storedKeys)[StoredKey]): readonly StoredKey[] {
  return (Object.keys(storedKeys) as StoredKey[]).filter((key) => storedKeys[key] === lifetime);
}
