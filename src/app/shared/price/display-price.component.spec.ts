/*
 * Renders the price component with a bound input and compares its whole text, including rounding,
 * signs and unreadable amounts.
 */
import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CurrencyService } from '../../core/currency.service';
import { DisplayPriceComponent } from './display-price.component';

it.each([
  [1234.5, '$1,234.50'],
  [10.999, '$11.00'],
  [1.005, '$1.01'],
  ['7.5', '$7.50'],
  ['free', '$0.00'],
  [-0.5, '-$0.50'],
])('shows %s as %s', async (price, expected) => {
  // The expected texts have a dollar sign, so the currency is fixed before the component renders.
  TestBed.inject(CurrencyService).setCurrencyCode('USD');
  const fixture = TestBed.createComponent(DisplayPriceComponent, {
    bindings: [inputBinding('price', () => price)],
  });
  await fixture.whenStable();
  expect(fixture.nativeElement.textContent).toBe(expected);
});
