import { booleanAttribute, computed, Directive, inject, input, SecurityContext } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';

/** The classes of the control libraries. One of them would lay a text's link over the whole window. */
const CONTROLS = /^(cdk|mat)-/;

/**
 * Shows a text with its markup. People and the backend write such texts, so they can use neither ids nor the classes of
 * this client.
 */
@Directive({ selector: '[appFormattedText]', host: { '[innerHTML]': 'markup()' } })
export class FormattedTextDirective {
  private readonly sanitizer = inject(DomSanitizer);

  readonly appFormattedText = input<string | null>();
  /** For the texts of promotion pages, whose editors lay them out with classes. */
  readonly keepsClasses = input(false, { transform: booleanAttribute });

  protected readonly markup = computed(() => {
    const safe = this.sanitizer.sanitize(SecurityContext.HTML, this.appFormattedText() ?? '') ?? '';
    const { body } = new DOMParser().parseFromString(safe, 'text/html');
    for (const element of body.querySelectorAll('[class], [id]')) {
      const kept = this.keepsClasses() ? [...element.classList].filter((name) => !CONTROLS.test(name)) : [];
      element.removeAttribute('id');
      element.removeAttribute('class');
      element.classList.add(...kept);
    }
    return body.innerHTML;
  });
}
