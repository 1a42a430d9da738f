/*
 * Takes one prospect through the real service before and after clearing, with campaign values in
 * local storage, and collects the analytics events meanwhile.
 */
import { TestBed } from '@angular/core/testing';
import { Angulartics2 } from 'angulartics2';
import { UrlParamsService } from './url-params.service';

describe('UrlParamsService', () => {
  it('adds what is known of the campaign until the visitor has an account', () => {
    for (const [key, value] of Object.entries({
      utm_source: 'news',
      keyword: 'brakes',
      utm_id: '5',
      device: 'null',
    }))
      localStorage.setItem(key, value);
    const pushed: unknown[] = [];
    TestBed.inject(Angulartics2).eventTrack.subscribe((event) => pushed.push(event));
    const urlParams = TestBed.inject(UrlParamsService);
    const prospect = { email: 'lee@example.com', referrer: 'page', channel: 'page' };

    // The text 'null' counts as no value, so `deviceCode` is missing; without a stored
    // `utm_medium`, the page's `channel` stays.
    expect(urlParams.addTrackingParams(prospect)).toEqual({
      email: 'lee@example.com',
      referrer: 'news',
      channel: 'page',
      keyword: 'brakes',
      utmId: '5',
    });
    expect(pushed).toMatchObject([{ properties: { gtmCustom: { utmSource: 'news', utmId: '5' } } }]);

    urlParams.clearTrackingParams();
    // `utm_id` is not among the cleared keys, so `utmId` remains while `referrer` is the page's
    // again.
    expect(urlParams.addTrackingParams(prospect)).toEqual({ ...prospect, utmId: '5' });
  });
});
