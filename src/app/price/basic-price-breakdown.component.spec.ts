/*
 * Renders the breakdown for three quotes and compares the text of its headings, rows and notes as
 * one line, in page order. This way a row that is missing, misplaced or too many fails the test as
 * well.
 */
import { TestBed } from '@angular/core/testing';
import type { Quote } from '../core/records/quote';
import { BasicPriceBreakdownComponent } from './basic-price-breakdown.component';

/**
 * The pads have to show their count and the price as it stands, not three times 40. The grease has
 * to appear as a bare name, without a count or an amount.
 */
const brakes = {
  serviceCode: 1,
  name: 'Brakes',
  parts: [
    { description: 'Pad', quantity: 3, price: 40 },
    { description: 'Grease', quantity: 1, price: 0 },
  ],
};

it.each<[string, Partial<Quote>, string]>([
  [
    'labor and parts',
    { servicePrices: [brakes], labor: 60, parts: 40, serviceHours: 0.5, discount: -15, tax: 4, total: 89 },
    'Labor Brakes Total Labor Cost $60.00 (minimum labor charge) Parts Pad (3) $40.00 Grease Total Parts Cost $40.00 ' +
      'Totals Discounts -$15.00 Subtotal $85.00 Tax $4.00 Total Fixed Price $89.00',
  ],
  [
    'fixed prices',
    { servicePrices: [{ serviceCode: 2, name: 'Oil', fixedPrice: 120 }], tax: 0, total: 120 },
    'Fixed Price Services Oil $120.00 Totals Subtotal $120.00 Tax Plus Applicable Tax Total Fixed Price $120.00',
  ],
  [
    'amounts that are texts',
    { servicePrices: [], tax: '250.50', total: '1,250.50' } as unknown as Partial<Quote>,
    'Totals Subtotal $1,000.00 Tax $250.50 Total Fixed Price $1,250.50',
  ],
])('shows the rows for %s', async (_, quote, expected) => {
  const fixture = TestBed.createComponent(BasicPriceBreakdownComponent);
  fixture.componentRef.setInput('quote', quote);
  await fixture.whenStable();
  const words = Array.from((fixture.nativeElement as HTMLElement).querySelectorAll('h2, dt, dd, p'));
  // An element without text becomes an empty list, which `flatMap` drops, so that it leaves no
  // double space in the line.
  expect(words.flatMap(({ textContent }) => textContent?.trim() || []).join(' ')).toBe(expected);
});
