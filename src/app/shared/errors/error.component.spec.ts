import { TestBed } from '@angular/core/testing';
import { ErrorComponent } from './error.component';

const fallback = 'Uh oh! Something went wrong! Please try again!';
const contact = /^You can call our office at \d{3}-\d{3}-\d{4} for immediate assistance\.$/;
const accountExists = 'A user already exists with this email address. Login';

function show(inputs: Record<string, unknown>): HTMLElement {
  const fixture = TestBed.createComponent(ErrorComponent);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return fixture.nativeElement as HTMLElement;
}

describe('ErrorComponent', () => {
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
});
