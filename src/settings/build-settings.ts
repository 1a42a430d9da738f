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
  /** Whether the client keeps silent in the browser's console. */
  readonly production: boolean;
  /** Hot module replacement is not supported: the client refuses to start with it. */
  readonly hmr: boolean;
  /** A developer's machine: the not-found page shows itself instead of loading the site's. */
  readonly local: boolean;
  /** Whether analytics events are sent to the tag manager and the pixel. */
  readonly analytics: boolean;
  /** The tag manager's container ("GTM-…") and the pixel's account. Either is only loaded if it is given. */
  readonly tagManagerId?: string;
  readonly pixelId?: string;

  readonly http_params: {
    readonly baseUrl: string;
    /** The backend for users whose organisation has been migrated. Empty if there is none. */
    readonly migratedUrl: string;
    /**
     * The client's own credentials (HTTP Basic), for requests before anybody has signed in. The password is no secret:
     * everybody can read it in the client.
     */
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
  /**
   * The service that guesses where a visitor is, for the market. `<url>/check?access_key=<key>` has to answer JSON with
   * `ip` and, if the place is known, the numbers `latitude` and `longitude`.
   */
  readonly ipGeolocationUrl: string;
  readonly ipGeolocationKey: string;
  readonly googleMapsKey: string;
  readonly photoBucket: string;
  readonly photoRegion: string;
  /** Only for a photo store that is not at its usual address. */
  readonly photoEndpoint?: string;

  /** Locations of partners. A customer who has saved one sees its landing page's picture on the appointments page. */
  readonly sharedLocations: readonly number[];

  /** Telephone numbers: ten digits, written as in 206-555-0100. */
  readonly supportPhone: string;
  readonly towingPhone: string;
  readonly roadsidePhone: string;
  readonly fleetSalesPhone: string;
  /** The phone number for last-minute bookings in each market, by the market's key. */
  readonly marketPhones: Readonly<Record<string, string>>;

  readonly companyName: string;
  readonly publicSiteUrl: string;
  /** The sites of partners who serve places that we don't. */
  readonly fixarooUrl: string;
  readonly ravevavUrl: string;
  readonly jobBoardUrl: string;
  /** The site of the partner who inspects used cars before they are bought. */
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
  /** Articles and reviews that promotion pages link to, in this order. An entry without an address isn't shown. */
  readonly newsLinks: readonly {
    readonly name: string;
    readonly logoUrl: string;
    readonly address: string;
    /** The keys of the markets in which it is well known. */
    readonly markets: readonly string[];
  }[];
  /** A technician, and what a customer said, for promotion pages. */
  readonly testimonial: {
    readonly technician: string;
    readonly photoUrl: string;
    readonly credentials: readonly string[];
    readonly words: string;
  };
  /** The folder with the pictures of campaigns. */
  readonly campaignImagesUrl: string;
  readonly storeLinks: { readonly googlePlay: string; readonly appStore: string };
  /** The card gateway's badge for this merchant (210 by 33 pixels) and the page that proves it. */
  readonly merchantBadge: { readonly imageUrl: string; readonly linkUrl: string } | null;
  /** Short addresses, each with the technician's profile that it leads to. */
  readonly technicianLinks: readonly (readonly [shortPath: string, profilePath: string])[];
}
