import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';
import { EventTrackingService } from '../tracking/event-tracking.service';
import { UserService } from './user.service';
import { PromoCodes } from './promo-codes';

describe('PromoCodes', () => {
  const applyPromoCode = vi.fn();
  const savePromoCode = vi.fn();
  const trackSuccessEvent = vi.fn();
  const trackErrorEvent = vi.fn();

  beforeEach(() => {
    vi.resetAllMocks();
    applyPromoCode.mockReturnValue(of({ responseCode: 100 }));
    savePromoCode.mockReturnValue(of({ responseCode: 100 }));
    localStorage.setItem('promoCodes', '["SPRING","NEW10"]');
    TestBed.configureTestingModule({
      providers: [
        { provide: UserService, useValue: { applyPromoCode, savePromoCode } },
        {
          provide: EventTrackingService,
          useValue: { persistentKey: 'device', trackSuccessEvent, trackErrorEvent },
        },
      ],
    });
  });

  const bodies = (operation: typeof applyPromoCode) => operation.mock.calls.map(([body]) => body as object);

  it('gives a signed-in user the codes, once', () => {
    const promoCodes = TestBed.inject(PromoCodes);
    promoCodes.redeem(true, { id: 7 });
    promoCodes.redeem(true, { id: 7 });
    expect(bodies(applyPromoCode)).toEqual([
      { userId: 7, promoCode: 'SPRING' },
      { userId: 7, promoCode: 'NEW10' },
    ]);
    expect(savePromoCode).not.toHaveBeenCalled();
  });

  it('keeps them for the device when nobody is signed in, also right after a sign-out', () => {
    TestBed.inject(PromoCodes).redeem(false, {});
    expect(bodies(savePromoCode)).toEqual([
      { token: 'device', promoCode: 'SPRING' },
      { token: 'device', promoCode: 'NEW10' },
    ]);
    expect(applyPromoCode).not.toHaveBeenCalled();
  });

  it('waits for the record of somebody who has just signed in', () => {
    TestBed.inject(PromoCodes).redeem(true, {});
    expect(savePromoCode).not.toHaveBeenCalled();
    expect(localStorage.getItem('promoCodes')).toContain('SPRING');
  });

  it('replaces the codes of former links', () => {
    TestBed.inject(PromoCodes).keep('FALL');
    expect(localStorage.getItem('promoCodes')).toBe('["FALL"]');
  });

  it.each([
    ['accepted', of({ responseCode: 100 }), undefined, 100],
    ['accepted in part', of({ responseCode: 101 }), 'error', 101],
    ['unknown', throwError(() => ({ responseCode: 202 })), 'error - invalid discount code', 202],
    ['not for this user', throwError(() => ({ responseCode: 502 })), 'error - ineligible for discount', 502],
    ['unanswered', throwError(() => 'Server error'), 'error', undefined],
  ])('records a code that is %s', async (_, answer, error, code) => {
    localStorage.setItem('promoCodes', '["SPRING"]');
    applyPromoCode.mockReturnValue(answer);
    TestBed.inject(PromoCodes).redeem(true, { id: 7 });
    const track = error ? trackErrorEvent : trackSuccessEvent;
    await vi.waitFor(() => expect(track).toHaveBeenCalledOnce());
    expect(track.mock.calls[0]).toMatchObject({ 1: error ?? 'success', 3: '/transaction/applypromocode' });
    expect(track.mock.calls[0][5]).toBe(code);
  });
});
