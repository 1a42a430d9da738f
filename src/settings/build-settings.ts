import type { OutsideServices } from '../app/platform/outside-services';

/** What is fixed when the client is built, and only read while it runs. */
export interface BuildSettings extends Deployment, Edition {
  /** The release, three numbers joined by dots. */
  readonly appVersion: string;
  readonly outside: OutsideServices;
}

/** What makes the web, the phone and the Ravevav-themed build differ. */
export interface Edition {
  /** Runs inside the phone app: waits for its shell and uses hash addresses. */
  readonly app: boolean;
  readonly theme: 'vidadi' | 'ravevav';
}

/** What one deployment knows: its servers, keys, numbers and addresses. None has a default. */
export interface Deployment {
  /** Nothing is said in the browser's console to developers. */
  readonly production: boolean;
  /** Hot module replacement is not supported: the client refuses to start with it. */
  readonly hmr: boolean;
  /** A developer's machine: the not-found page shows itself instead of loading the site's. */
  readonly local: boolean;
  /** Whether analytics events reach the tag manager and the pixel. */
  readonly analytics: boolean;
  /** The tag manager's container ("GTM-…") and the pixel's account. What is missing is not loaded. */
  readonly tagManagerId?: string;
  readonly pixelId?: string;

  readonly http_params: {
    readonly baseUrl: string;
    /** The backend of users whose organisation has been migrated; empty for none. */
    readonly migratedUrl: string;
    readonly authUsername: string;
    readonly authPassword: string;
  };
  readonly ws_endpoint: string;

  readonly identity: {
    readonly userPoolId: string;
    readonly userPoolClientId: string;
    /** Only for an identity service that is not at its usual address. */
    readonly userPoolEndpoint?: string;
  };
  readonly ipGeolocationUrl: string;
  readonly ipGeolocationKey: string;
  readonly googleMapsKey: string;
  readonly photoBucket: string;
  readonly photoRegion: string;
  /** Only for a photo store that is not at its usual address. */
  readonly photoEndpoint?: string;

  /** Locations whose first match brings its landing page's text to the appointments page. */
  readonly sharedLocations: readonly number[];

  /** Telephone numbers, ten digits written 206-555-0100. */
  readonly supportPhone: string;
  readonly towingPhone: string;
  readonly roadsidePhone: string;
  readonly fleetSalesPhone: string;
  /** The number that takes last-minute bookings, by market key. */
  readonly marketPhones: Readonly<Record<string, string>>;

  readonly companyName: string;
  readonly publicSiteUrl: string;
  /** The sites of partners who come where we don't. */
  readonly fixarooUrl: string;
  readonly ravevavUrl: string;
  readonly jobBoardUrl: string;
  /** Where used cars are inspected before they are bought. */
  readonly inspectionPartnerUrl: string;
  /** Street address lines by market key. */
  readonly officeAddresses: Readonly<Record<string, string>>;
  readonly socialLinks: {
    readonly facebook: string;
    readonly instagram: string;
    readonly twitter: string;
    readonly linkedIn: string;
    /** A video that shows our work. */
    readonly youTube: string;
  };
  /** Articles and reviews that promotion pages link to, in their order. One without an address isn't shown. */
  readonly newsLinks: readonly {
    readonly name: string;
    readonly logoUrl: string;
    readonly address: string;
    /** The keys of the markets where it says something to people. */
    readonly markets: readonly string[];
  }[];
  /** A technician, and what a customer said, for promotion pages. */
  readonly testimonial: {
    readonly technician: string;
    readonly photoUrl: string;
    readonly credentials: readonly string[];
    readonly words: string;
  };
  /** The folder of pictures that campaigns bring along. */
  readonly campaignImagesUrl: string;
  readonly storeLinks: { readonly googlePlay: string; readonly appStore: string };
  /** The card gateway's badge for this merchant (210 by 33 pixels) and the page that proves it. */
  readonly merchantBadge: { readonly imageUrl: string; readonly linkUrl: string } | null;
  /** Short addresses and the technician profile that each leads to. */
  readonly technicianLinks: readonly (readonly [shortPath: string, profilePath: string])[];
}
