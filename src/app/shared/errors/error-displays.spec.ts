/*
 * Renders the error displays with different inputs and compares the paragraphs that come out. A
 * row of the table names a component, its inputs and the lines it must show. The whole list is
 * compared in order, so an extra, missing or misplaced paragraph fails the test as well.
 */
import type { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ErrorMatCardComponent } from './error-mat-card.component';
import { ErrorComponent } from './error.component';
import { ErrorsComponent } from './errors.component';

const fallback = 'Uh oh! Something went wrong! Please try again!';
/**
 * The number comes from the settings, so the pattern checks its shape and not its digits.
 */
const contact = /^You can call our office at \d{3}-\d{3}-\d{4} for immediate assistance\.$/;
/**
 * The last word belongs to the button or link inside the paragraph, because textContent includes
 * nested elements.
 */
const accountExists = 'A user already exists with this email address. Login';

function show(display: Type<unknown>, inputs: Record<string, unknown>): HTMLElement {
  const fixture = TestBed.createComponent(display);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
}

describe('error displays', () => {
  // A response code other than 0 suppresses the fallback, even if it has no sentence of its own,
  // such as 305. With error set to false, explainedCode becomes 0 while responseCode stays 206, so
  // neither a sentence nor the fallback appears.
  it.each<[Type<unknown>, Record<string, unknown>, (string | RegExp)[]]>([
    [ErrorMatCardComponent, {}, [fallback, contact]],
    [ErrorMatCardComponent, { error: { header: 'Oops!', message: 'No.' } }, ['Oops!', 'No.', contact]],
    [ErrorMatCardComponent, { errorHeader: 'Oops!', showContactInfo: false }, ['Oops!', fallback]],
    [ErrorMatCardComponent, { errorResponseCode: 203 }, ['Invalid username or password', contact]],
    [ErrorMatCardComponent, { errorResponseCode: '204' }, [accountExists, contact]],
    [ErrorMatCardComponent, { error: { responseCode: 305 } }, [contact]],
    [ErrorMatCardComponent, { error: false, errorResponseCode: 206 }, [contact]],
    [ErrorsComponent, { errorResponseCode: 206 }, [contact]],
    [ErrorsComponent, { errorResponseCode: 202 }, [contact]],
    [
      ErrorsComponent,
      { errorResponseCode: 202, isInvalidPassword: true },
      ['Please re-enter your password manually.', contact],
    ],
    [ErrorComponent, { error: { message: 'No.', responseCode: 204 } }, ['No.', accountExists, contact]],
  ])('%o with %o says %o', (display, inputs, lines) => {
    const shown = [...show(display, inputs).querySelectorAll('p')];
    expect(shown.map((line) => line.textContent.trim())).toEqual(
      lines.map((line) => (typeof line === 'string' ? line : expect.stringMatching(line))),
    );
  });

  it('keeps the line breaks of a message and drops its scripts', () => {
    const message = 'One<br>two<script>alert(1)</script><img src="x" onerror="alert(1)">';
    const element = show(ErrorsComponent, { errorMessage: message });
    expect(element.querySelector('p')?.innerHTML).toBe('One<br>two<img src="x">');
  });
});
