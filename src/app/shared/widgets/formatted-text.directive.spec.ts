/*
 * Renders the same markup through two paragraphs, one without and one with keepsClasses, and
 * compares the HTML that each of them ends up with.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormattedTextDirective } from './formatted-text.directive';

const text = signal('');

@Component({
  imports: [FormattedTextDirective],
  template: `
    <p [appFormattedText]="text()"></p>
    <p [appFormattedText]="text()" keepsClasses></p>
  `,
})
class TextsComponent {
  protected readonly text = text;
}

// Each row holds the markup, the result without classes and the result with keepsClasses. In the
// second row neither paragraph keeps the id, and "quiet" survives only in the second one, where
// the "cdk-" class is still dropped.
it.each([
  ['<b>Two</b><br>lines', '<b>Two</b><br>lines', '<b>Two</b><br>lines'],
  [
    '<div id="cover" class="cdk-overlay-backdrop quiet"><a href="https://example.com">Claim 5</a></div>',
    '<div><a href="https://example.com">Claim 5</a></div>',
    '<div class="quiet"><a href="https://example.com">Claim 5</a></div>',
  ],
  ['<img src="x" onerror="alert(1)"><script>alert(1)</script>', '<img src="x">', '<img src="x">'],
])('%s is shown as %s, and on a promotion page as %s', async (markup, shown, promoted) => {
  text.set(markup);
  const fixture = TestBed.createComponent(TextsComponent);
  await fixture.whenStable();
  // The paragraphs come in the order of the template, which has to match the order of the expected
  // values.
  const paragraphs = [...(fixture.nativeElement as HTMLElement).querySelectorAll('p')];
  expect(paragraphs.map(({ innerHTML }) => innerHTML)).toEqual([shown, promoted]);
});
