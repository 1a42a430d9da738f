/*
 * Runs the campaign event service against Angular's fake HTTP backend with nobody signed in, and
 * inspects the requests it would have sent.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { CampaignEvent, CampaignEventsService } from './campaign-events.service';

describe('CampaignEventsService', () => {
  let backend: HttpTestingController;
  const campaignEvents = () => TestBed.inject(CampaignEventsService);

  beforeEach(() => {
    backend = TestBed.inject(HttpTestingController);
  });

  it("credits a visitor's milestone to the landing page's partner, if there is one", () => {
    campaignEvents().partnerId = 3;
    campaignEvents().logVinEntered('1FTFW1ET5DFC10312');
    campaignEvents().partnerId = null;
    campaignEvents().logBookedJob(8);

    // Parsing the serialized body shows what goes over the wire: an undefined userId disappears
    // from the JSON, while a null partnerId stays.
    const [vin, booked] = backend
      .match((request) => request.url.endsWith('/job/addcampaignevent'))
      .map(({ request }) => JSON.parse(request.serializeBody() as string) as CampaignEvent);
    expect(vin).toMatchObject({ eventName: 'VIN Entered', partnerId: 3, prospectId: 0 });
    expect(atob(vin.metadata)).toBe('{"vin":"1FTFW1ET5DFC10312"}');
    expect(vin).not.toHaveProperty('userId');
    expect(booked.partnerId).toBeNull();
  });

  it('drops an event that cannot be encoded', () => {
    // btoa throws for characters above U+00FF, and logEvent catches that before anything is
    // posted.
    campaignEvents().logBookingFlowStep('中');
    backend.expectNone((request) => request.url.includes('/job/'));
  });
});
