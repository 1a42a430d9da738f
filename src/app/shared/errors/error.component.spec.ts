/*
 * Tests what the error component says and when it scrolls the page. The first tests set its inputs
 * directly and read the paragraphs. The last one needs a host component, because the scrolling
 * depends on whether a try-again button is projected into the error.
 */
import { Component, input, inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Presses } from '../../core/utilities/presses';
import type { ErrorRecord } from './error-record';
import { ErrorComponent } from './error.component';
import { TryAgainComponent } from './try-again.component';

const fallback = 'Uh oh! Something went wrong! Please try again!';
const contact = /^You can call our office at \d{3}-\d{3}-\d{4} for immediate assistance\.$/;
const accountExists = 'A user already exists with this email address. Login';

/**
 * Sets the inputs before the first change detection, so the first rendering already has them.
 */
function show(inputs: Record<string, unknown>): HTMLElement {
  const fixture = TestBed.createComponent(ErrorComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
}

/**
 * The button is projected conditionally, so one host covers errors with and without it.
 */
@Component({
  imports: [ErrorComponent, TryAgainComponent],
  template: `
    <app-error [error]="error()">
      @if (isMissing()) {
        <app-try-again />
      }
    </app-error>
  `,
})
class PageComponent {
  readonly error = input<ErrorRecord>({});
  readonly isMissing = input(false);
}

describe('ErrorComponent', () => {
  // The single inputs win over the record, and a code in the form of a string is converted to a
  // number: '204' gives the same sentence as 204.
  it.each<[Record<string, unknown>, (string | RegExp)[]]>([
    [{}, [fallback, contact]],
    [{ error: { header: 'Oops!', message: 'No.' } }, ['Oops!', 'No.', contact]],
    [{ errorHeader: 'Oops!', showContactInfo: false }, ['Oops!', fallback]],
    [{ errorResponseCode: 203 }, ['Invalid username or password', contact]],
    [{ errorResponseCode: '204' }, [accountExists, contact]],
    [{ error: { message: 'No.', responseCode: 204 } }, ['No.', accountExists, contact]],
    [{ error: { responseCode: 305 } }, [contact]],
  ])('with %o says %o', (inputs, lines) => {
    const shown = [...show(inputs).querySelectorAll('p')];
    expect(shown.map((line) => line.textContent.trim())).toEqual(
      lines.map((line) => (typeof line === 'string' ? line : expect.stringMatching(line))),
    );
  });

  it('shows the line breaks of a message, and removes its scripts', () => {
    const message = 'One<br>two<script>alert(1)</script><img src="x" onerror="alert(1)">';
    expect(show({ errorMessage: message }).querySelector('p')?.innerHTML).toBe('One<br>two<img src="x">');
  });

  // An explicit appearsByItself wins over the presence of the button. In the last row it is false,
  // so the page scrolls although the button is there; in the second row it is missing, so the
  // button decides and nothing scrolls.
  it.each<[string, ErrorRecord, boolean, number]>([
    ['scrolls to the answer to a press', {}, false, 1],
    ['stays where it is if something could not be loaded', {}, true, 0],
    ['scrolls to what a press could not load', { appearsByItself: false }, true, 1],
  ])('after a press, the page %s', (_, error, isMissing, count) => {
    const scroll = vi.spyOn(Element.prototype, 'scrollIntoView');
    // Creates the service before the click, so that it exists when the press happens. The
    // component would otherwise ask for it only afterwards.
    TestBed.inject(Presses);
    document.body.click();
    const bindings = [inputBinding('error', () => error), inputBinding('isMissing', () => isMissing)];
    // The effect that scrolls runs after rendering, so the count is only meaningful after this
    // call.
    TestBed.createComponent(PageComponent, { bindings }).detectChanges();
    expect(scroll).toHaveBeenCalledTimes(count);
    // Removes the spy, so the next row starts counting from zero.
    scroll.mockRestore();
  });
});
