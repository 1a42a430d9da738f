/*
 * Sends beforeinput events to a field that holds 98 and has room for five characters, and checks
 * its text and caret.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DigitsOnlyDirective } from './digits-only.directive';

@Component({ imports: [DigitsOnlyDirective], template: '<input appDigitsOnly maxlength="5" value="98" />' })
class FormComponent {}

describe('DigitsOnlyDirective', () => {
  it.each([
    ['a letter', 'x', '98'],
    ['a zip code with blanks around it', ' 104 ', '98104'],
    ['more than fits', '104-1234', '98104'],
  ])('enters only the digits of %s', (_, data, text) => {
    const input = TestBed.createComponent(FormComponent).nativeElement.querySelector(
      'input',
    ) as HTMLInputElement;
    input.setSelectionRange(2, 2);
    // A dispatched event inserts nothing by itself, so new text can only come from the directive.
    // It must be cancelable for defaultPrevented to become true.
    const event = new InputEvent('beforeinput', { data, cancelable: true });
    input.dispatchEvent(event);
    expect(event.defaultPrevented).toBe(true);
    expect(input.value).toBe(text);
    expect(input.selectionStart).toBe(text.length);
  });
});
