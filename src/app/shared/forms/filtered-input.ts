import { Directive, ElementRef, inject } from '@angular/core';

/** Removes unwanted characters from typed and pasted text, before the field's maximum length cuts the text off. */
@Directive({ host: { '(beforeinput)': 'filter($event)' } })
export abstract class FilteredInput {
  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected abstract readonly unwanted: RegExp;

  protected filter(event: InputEvent): void {
    const text = event.data?.replace(this.unwanted, '');
    if (text === undefined || text === event.data) return;
    event.preventDefault();
    if (!text) return;
    const { maxLength, selectionStart, selectionEnd } = this.input;
    // The next characters follow the new text.
    this.input.setRangeText(text, selectionStart ?? 0, selectionEnd ?? 0, 'end');
    if (maxLength >= 0) this.input.value = this.input.value.slice(0, maxLength);
    this.input.dispatchEvent(new Event('input'));
  }
}
