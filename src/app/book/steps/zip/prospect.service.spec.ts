/*
 * Runs ProspectService against a fake HTTP backend through parallel calls, a repeated call and a
 * changed zip code.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { ProspectService } from './prospect.service';

describe('ProspectService', () => {
  it('creates only one prospect for a visitor, and updates it when the visitor enters another zip code', async () => {
    const prospects = TestBed.inject(ProspectService);
    const backend = TestBed.inject(HttpTestingController);
    // `expectOne` throws unless exactly one open request matches, which proves that the two
    // parallel calls share one.
    const request = () => backend.expectOne(({ url }) => url.endsWith('/user/newprospect'));

    const answers = [prospects.createProspect('98101'), prospects.createProspect('98101')];
    request().flush({ responseCode: 100, prospectId: 7 });
    expect(await Promise.all(answers)).toEqual([true, true]);
    // Nothing is flushed here: a further request would stay unanswered, and the await would never
    // end.
    expect(await prospects.createProspect('98101')).toBe(true);

    const moved = prospects.createProspect('98104');
    const second = request();
    expect(second.request.body).toMatchObject({ zip: '98104', prospectId: 7 });
    second.flush({ responseCode: 100, prospectId: 7 });
    expect(await moved).toBe(true);
  });
});
