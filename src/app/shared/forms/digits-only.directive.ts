import { Directive, ElementRef, inject } from '@angular/core';

/** Makes a field take digits only. Of a pasted text it takes those: "98104-1234 " becomes 98104 where five fit. */
@Directive({ selector: 'input[appDigitsOnly]', host: { '(beforeinput)': 'keepDigits($event)' } })
export class DigitsOnlyDirective {
  private readonly input = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected keepDigits(event: InputEvent): void {
    if (!/\D/.test(event.data ?? '')) return;
    event.preventDefault();
    const digits = event.data?.replace(/\D/g, '');
    if (!digits) return;
    const { maxLength } = this.input;
    this.input.setRangeText(digits);
    if (maxLength >= 0) this.input.value = this.input.value.slice(0, maxLength);
    this.input.dispatchEvent(new Event('input'));
  }
}
