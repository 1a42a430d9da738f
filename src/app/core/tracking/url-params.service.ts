import { inject, Service } from '@angular/core';
import { Angulartics2 } from 'angulartics2';
import type { StoredKey } from '../utilities/stored-keys';
import { UtilitiesService } from '../utilities/utilities.service';
import { isEmpty } from '../utilities/emptiness';

/** Where a visitor came from, in the form of a prospect's record. */
export interface TrackingParams {
  readonly channel?: string;
  readonly campaign?: string;
  readonly referrer?: string;
  readonly keyword?: string;
  readonly content?: string;
  readonly utmId?: string;
  readonly adGroup?: string;
  readonly network?: string;
  readonly matchType?: string;
  readonly creative?: string;
  readonly adPosition?: string;
  readonly service?: string;
  readonly market?: string;
  readonly deviceCode?: string;
  readonly gclId?: string;
  readonly fbclId?: string;
  readonly referralSource?: string;
}

/** These keys are cleared once the visitor has an account. */
const keysOfVisit: readonly StoredKey[] = [
  'utm_medium',
  'utm_campaign',
  'utm_source',
  'utm_term',
  'keyword',
  'utm_content',
  'adgroup',
  'network',
  'matchtype',
  'creative',
  'adposition',
  'service',
  'device',
  'gclid',
  'fbclid',
  'referral_source',
];

/** Reads the campaign values of a link, which are stored until the visitor has an account. */
@Service()
export class UrlParamsService {
  private readonly analytics = inject(Angulartics2);
  private readonly utilitiesService = inject(UtilitiesService);

  /** Adds all known campaign values to a prospect's record, and reports the campaign to the tag manager. */
  addTrackingParams<Prospect extends object>(prospect: Prospect): Prospect & TrackingParams {
    const tagManagerRecord = withoutGaps({
      utmMedium: this.stored('utm_medium'),
      utmCampaign: this.stored('utm_campaign'),
      utmSource: this.stored('utm_source'),
      utmTerm: this.stored('utm_term'),
      utmContent: this.stored('utm_content'),
      utmId: this.stored('utm_id'),
    });
    this.analytics.eventTrack.next({
      action: 'saveReferralInfo',
      properties: { category: 'before page load', label: 'success', gtmCustom: tagManagerRecord },
    });

    const { utmMedium, utmCampaign, utmSource, utmTerm, utmContent, utmId } = tagManagerRecord;
    return {
      ...prospect,
      ...withoutGaps({
        channel: utmMedium,
        campaign: utmCampaign,
        referrer: utmSource,
        keyword: utmTerm ?? this.stored('keyword'),
        content: utmContent,
        utmId,
        adGroup: this.stored('adgroup'),
        network: this.stored('network'),
        matchType: this.stored('matchtype'),
        creative: this.stored('creative'),
        adPosition: this.stored('adposition'),
        service: this.stored('service'),
        market: this.stored('market'),
        deviceCode: this.stored('device'),
        gclId: this.stored('gclid'),
        fbclId: this.stored('fbclid'),
        referralSource: this.stored('referral_source'),
      }),
    };
  }

  clearTrackingParams(): void {
    for (const key of keysOfVisit) this.utilitiesService.setLocal(key, '');
  }

  private stored(key: StoredKey): string | undefined {
    const value = this.utilitiesService.getLocal(key);
    return isEmpty(value) ? undefined : value;
  }
}

/** Removes fields without a value, so that they overwrite nothing in another record. */
function withoutGaps<T extends object>(record: T): Partial<T> {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Partial<T>;
}
