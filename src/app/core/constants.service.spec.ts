/*
 * Checks how the constants service merges the backend's reply with its defaults, shares a running
 * request and falls back after a refusal. The tests start a request first and then answer it
 * through Angular's HTTP testing controller, which leaves the content and the moment of the reply
 * to them.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { ConstantsService } from './constants.service';

describe('ConstantsService', () => {
  const constantsService = () => TestBed.inject(ConstantsService);

  async function load(reply: object): Promise<boolean> {
    // firstValueFrom subscribes at once, which sends the request. Before that, expectOne would
    // find none.
    const loaded = firstValueFrom(constantsService().init());
    TestBed.inject(HttpTestingController)
      .expectOne((request) => request.url.endsWith('/user/getapplicationconstants'))
      .flush(reply);
    return loaded;
  }

  it('replaces the default values by what the backend sends', async () => {
    const schedulingWindows = [
      { market: 'Default', pre: 1, post: 1 },
      { market: 'seattle', pre: 0, post: 2 },
    ];
    expect(constantsService().getSchedulingWindow('seattle')).toEqual({});
    const productIds = { ADD_ON_OC: 4 };
    expect(await load({ responseCode: 101, zipLength: null, productIds, schedulingWindows })).toBe(true);

    // The null length in the reply gives way to the default of 5.
    expect(constantsService().ZIPCODE_LENGTH).toBe(5);
    expect(constantsService().getAppConstants().paymentInTheBookingFlow).toBe(true);
    expect(constantsService().isProductAddOnOC(4)).toBe(true);
    // The reply has no FLEET_ADD_ON_OC, so a plain includes(undefined) would match the missing id.
    expect(constantsService().isProductAddOnOC(undefined)).toBe(false);
    expect(constantsService().getSchedulingWindow('SEA').post).toBe(2);
    // No window names this market, so the 'Default' one answers with 1.
    expect(constantsService().getSchedulingWindow('phoenix').pre).toBe(1);
  });

  it('asks again after a failure, but not twice at the same time', async () => {
    const ask = () => [constantsService().loadMissing(), constantsService().loadMissing()];
    const answer = (responseCode: number) =>
      TestBed.inject(HttpTestingController)
        .expectOne((request) => request.url.endsWith('/user/getapplicationconstants'))
        .flush({ responseCode });
    // The failed first round has to release the shared promise, or else the second would send no
    // request and expectOne would fail.
    for (const [responseCode, isLoaded] of [
      [200, false],
      [100, true],
    ] as const) {
      const asked = ask();
      answer(responseCode);
      expect(await Promise.all(asked)).toEqual([isLoaded, isLoaded]);
    }
    expect(await constantsService().loadMissing()).toBe(true);
    TestBed.inject(HttpTestingController).expectNone(({ url }) => url.endsWith('constants'));
  });

  it('uses the default values when the backend refuses', async () => {
    // A refused reply is dropped whole, so the length stays 5 despite the 9.
    expect(await load({ responseCode: 200, zipLength: 9 })).toBe(false);
    expect(constantsService().ZIPCODE_LENGTH).toBe(5);
  });
});
