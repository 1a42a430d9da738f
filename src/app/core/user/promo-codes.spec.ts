/*
 * Runs `PromoCodes` against a fake HTTP backend and checks when a code is sent, repeated or
 * dropped. The helper `deliver` plays one round: it starts a delivery, answers the matching
 * requests and returns their bodies, so an empty list means that nothing was sent. Whether
 * somebody is signed in decides which of the two paths a round has to expect.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { AuthService } from '../session/auth.service';
import { tokenOf } from '../session/session.testing';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { PromoCodes } from './promo-codes';

const SAVE = '/transaction/savepromocode';
const APPLY = '/transaction/applypromocode';

describe('PromoCodes', () => {
  let promoCodes: PromoCodes;
  let backend: HttpTestingController;

  beforeEach(() => {
    promoCodes = TestBed.inject(PromoCodes);
    backend = TestBed.inject(HttpTestingController);
  });

  const signIn = () => TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 7 }));

  /** Replies to the codes that are sent now. Without a response code, the reply gets lost. */
  async function deliver(path: string, responseCode?: number): Promise<unknown[]> {
    // Not awaited yet, because it ends only after the requests below have their replies.
    const delivered = promoCodes.deliver();
    await Promise.resolve();
    // `match` does not wait for requests, so the delivery needs the turn above to make them first.
    const requests = backend.match((request) => request.url.endsWith(path));
    for (const request of requests)
      if (responseCode) request.flush({ responseCode });
      else request.error(new ProgressEvent('error'));
    await delivered;
    return requests.map(({ request }) => request.body as unknown);
  }

  it("sends a link's code again until the backend has it", async () => {
    promoCodes.store('FALL');
    promoCodes.store('SPRING');
    const token = TestBed.inject(EventTrackingService).persistentKey;
    // Only SPRING is expected, because storing it has replaced FALL.
    const body = { token, promoCode: 'SPRING' };
    expect(await deliver(SAVE)).toEqual([body]);
    expect(promoCodes.isUnanswered()).toBe(true);
    // A reply of 200 settles nothing: the code stays stored and goes out again in the next round,
    // until 100 removes it.
    expect(await deliver(SAVE, 200)).toEqual([body]);
    expect(await deliver(SAVE, 100)).toEqual([body]);
    expect(promoCodes.isUnanswered()).toBe(false);
    expect(await deliver(SAVE)).toEqual([]);
  });

  it("adds the device's codes once to the account of the user who signs in", async () => {
    promoCodes.store('SPRING');
    await deliver(SAVE, 100);
    promoCodes.store('NEW10');
    await TestBed.inject(AuthService).logout();
    signIn();
    const body = { userId: 7 };
    // NEW10 still waits in the promo list, while SPRING is already among the device's codes. A
    // delivery puts the promo list first, hence this order.
    const bodies = [
      { ...body, promoCode: 'NEW10' },
      { ...body, promoCode: 'SPRING' },
    ];
    expect(await deliver(APPLY)).toEqual(bodies);
    expect(await deliver(APPLY, 100)).toEqual(bodies);
    expect(await deliver(APPLY)).toEqual([]);
  });

  it('does not send a code again while its answer is on the way', () => {
    signIn();
    promoCodes.offer('SPRING');
    // `offer` has already started a delivery. This one has to join it, as `expectOne` fails on a
    // second request.
    void promoCodes.deliver();
    backend.expectOne(({ url }) => url.endsWith(APPLY));
  });

  it('answers what became of a code without sending it again, except for another account', async () => {
    signIn();
    promoCodes.store('SPRING');
    await deliver(APPLY, 100);
    expect(await promoCodes.answerTo('SPRING')).toBe(100);
    // Answers are kept by code and user, so for user 8 there is none yet.
    TestBed.inject(AuthService).updateLogin(tokenOf({ userid: 8 }));
    void promoCodes.answerTo('SPRING');
    backend.expectOne(({ url }) => url.endsWith(APPLY));
  });

  it('does not send a refused code again', async () => {
    const track = vi.spyOn(TestBed.inject(EventTrackingService), 'trackErrorEvent');
    signIn();
    promoCodes.store('OLD');
    // A refusal is an answer, too: the code leaves the list, although it is tracked as an error.
    await deliver(APPLY, 502);
    const body = { userId: 7, promoCode: 'OLD' };
    const label = 'error - ineligible for discount';
    expect(track).toHaveBeenCalledWith(
      'app component',
      label,
      expect.objectContaining({ path: APPLY }),
      body,
      502,
    );
    expect(await deliver(APPLY)).toEqual([]);
  });
});
