/*
 * Describes a deployment that needs no servers of its own: the addresses of its backend, identity
 * service, photo store and partner sites are paths below the page's own origin. They are computed
 * once, when the module is loaded, so a global location must exist by then. The settings records
 * of the sandbox builds spread the result and add an edition, the release and the outside
 * services.
 */
import { Deployment } from '../build-settings';

// The sandbox serves everything from the address that the page itself came from.
const { origin, host } = globalThis.location;

/**
 * Builds one entry of newsLinks, deriving the picture and the address from the name. Entries with
 * the same name, such as "Reviews", therefore share both and differ only in their markets.
 */
const news = (name: string, ...markets: readonly string[]) => {
  // "Daily Newspaper" becomes "daily-newspaper". Only the first space is replaced, which is enough
  // for names of two words.
  const file = name.toLowerCase().replace(' ', '-');
  return { name, logoUrl: `images/news/${file}.svg`, address: `${origin}/sandbox/site/${file}`, markets };
};

/**
 * The WebSocket address is built from host, because origin already contains the scheme of the
 * page. Neither tagManagerId nor pixelId is given, so no container or pixel is loaded although
 * analytics is on. The order of newsLinks is the order in which promotion pages link to them.
 */
export const deployment: Deployment = {
  production: false,
  hmr: false,
  local: true,
  analytics: true,
  http_params: {
    baseUrl: `${origin}/sandbox/api`,
    migratedUrl: `${origin}/sandbox/migrated`,
    authUsername: 'sandbox-client',
    authPassword: 'sandbox-client',
  },
  ws_endpoint: `ws://${host}/sandbox/vehicles`,
  identity: {
    userPoolId: 'us-west-2_Sandbox01',
    userPoolClientId: 'sandboxclient',
    userPoolEndpoint: `${origin}/sandbox/identity`,
  },
  ipGeolocationUrl: `${origin}/sandbox/geolocation`,
  ipGeolocationKey: 'sandbox',
  googleMapsKey: 'sandbox',
  photoBucket: 'sandbox-photos',
  photoRegion: 'us-west-2',
  photoEndpoint: `${origin}/sandbox/photos`,
  sharedLocations: [],
  supportPhone: '206-555-0100',
  towingPhone: '206-555-0110',
  roadsidePhone: '206-555-0120',
  fleetSalesPhone: '206-555-0140',
  marketPhones: { seattle: '206-555-0130', phoenix: '602-555-0130' },
  companyName: 'Vidadi, Inc.',
  publicSiteUrl: `${origin}/sandbox/site`,
  fixarooUrl: `${origin}/sandbox/site/fixaroo`,
  ravevavUrl: `${origin}/sandbox/site/ravevav`,
  jobBoardUrl: `${origin}/sandbox/site/jobs`,
  inspectionPartnerUrl: `${origin}/sandbox/site/ravevav`,
  officeAddresses: {
    phoenix: '100 Saguaro Street, Phoenix, AZ 85004',
    seattle: '100 Alder Street, Seattle, WA 98104',
  },
  socialLinks: {
    facebook: `${origin}/sandbox/site/facebook`,
    instagram: `${origin}/sandbox/site/instagram`,
    twitter: `${origin}/sandbox/site/twitter`,
    linkedIn: `${origin}/sandbox/site/linked-in`,
    youTube: `${origin}/sandbox/site/video`,
  },
  newsLinks: [
    news('Daily Newspaper', 'san_diego'),
    news('Business Magazine', 'seattle'),
    news('Technology News', 'phoenix', 'san_diego'),
    ...['phoenix', 'san_diego', 'portland'].map((market) => news('Reviews', market)),
    news('Television News', 'seattle'),
    news('Morning Paper', 'seattle'),
    news('Business Journal', 'seattle'),
    news('Reviews', 'seattle'),
  ],
  testimonial: {
    technician: 'Our technician',
    photoUrl: 'images/technician.svg',
    credentials: ['Certified master technician', '12 years of experience', 'Background checked'],
    words: 'My car was repaired in the parking lot while I was at work. I only had to hand over the key.',
  },
  campaignImagesUrl: 'images',
  storeLinks: {
    googlePlay: `${origin}/sandbox/site/google-play`,
    appStore: `${origin}/sandbox/site/app-store`,
  },
  merchantBadge: { imageUrl: 'images/merchant-badge.svg', linkUrl: `${origin}/sandbox/site/merchant` },
  technicianLinks: [
    ['dana', 'dana-whitfield'],
    ['marcus', 'marcus-odell'],
  ],
};
