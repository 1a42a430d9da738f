/*
 * Checks that a promo code typed into the form is sent once, and what each reply leads to. The
 * test types and clicks in the rendered component, answers the request itself, and then looks at
 * the entry, the page and the number of price loads. A reply of 100 loads new prices, while 101
 * and 502 show a message; the form closes either way.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { AddDiscountComponent } from './add-discount.component';
import { BookingAnswers } from '../stored/booking-answers';
import { JobRequestService } from './job-request.service';
import { PromoCodeEntry } from './promo-code-entry';

describe('PromoCodeEntry', () => {
  it.each([
    [100, 1],
    [101, 0],
    [502, 0],
  ])('closes its form after the reply %i, and loads %i new prices', async (responseCode, prices) => {
    // Both are provided here, so the component and the test work on the same entry.
    TestBed.configureTestingModule({ providers: [BookingAnswers, PromoCodeEntry] });
    const entry = TestBed.inject(PromoCodeEntry);
    const refreshPrice = vi.spyOn(TestBed.inject(JobRequestService), 'refreshPrice').mockResolvedValue();
    entry.openIn.set('cart');
    const fixture = TestBed.createComponent(AddDiscountComponent);
    fixture.autoDetectChanges();
    const page = fixture.nativeElement as HTMLElement;
    const field = page.querySelector('input');
    if (!field) throw new Error('There is no field.');
    field.value = ' save ';
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    expect(entry.isPending()).toBe(true);
    page.querySelector('button')?.click();
    // Continuing in the meantime doesn't send the code a second time.
    const applied = entry.apply();

    // `expectOne` fails if the click and `apply()` send two requests.
    const call = TestBed.inject(HttpTestingController).expectOne(({ url }) => url.endsWith('/savepromocode'));
    // A visitor's code counts for the device that asks for the price.
    const token = TestBed.inject(EventTrackingService).persistentKey;
    expect(call.request.body).toMatchObject({ userId: null, promoCode: ' save ', token });
    call.flush({ responseCode });
    await vi.waitFor(() => expect(entry.openIn()).toBeNull());
    expect(refreshPrice).toHaveBeenCalledTimes(prices);
    expect(!!document.body.textContent?.includes('Promo code invalid')).toBe(responseCode !== 100);
    // After a reply of 100 there is no message to dismiss, and the click is skipped.
    document.querySelector<HTMLElement>('mat-dialog-container button')?.click();
    expect(await applied).toBe(responseCode === 100);
  });
});
