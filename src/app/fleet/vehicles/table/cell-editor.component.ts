import { afterNextRender, Component, ElementRef, inject, input, output, viewChild } from '@angular/core';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { faCircleXmark } from '@fortawesome/free-solid-svg-icons/faCircleXmark';
import { IconComponent } from '../../../shared/widgets/icon.component';

/** A field over a table's cell that changes the cell's text. Enter saves it, Escape cancels. */
@Component({
  selector: 'app-cell-editor',
  imports: [IconComponent],
  template: `
    <input
      #field
      autocomplete="off"
      maxlength="50"
      [attr.aria-label]="name()"
      [attr.inputmode]="inputMode()"
      (keydown.enter)="$event.preventDefault(); save()"
      (keydown.escape)="cancel()"
    />
    <button type="button" aria-label="Save" (click)="save()"><app-icon [icon]="icons.save" /></button>
    <button type="button" aria-label="Cancel" (click)="cancel()"><app-icon [icon]="icons.cancel" /></button>
  `,
  styleUrl: './cell-editor.component.scss',
})
export class CellEditorComponent {
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** The button that opened the editor. It gets the focus back. */
  private readonly opener = inject(ElementRef<HTMLElement>).nativeElement.ownerDocument.activeElement;

  readonly name = input.required<string>();
  readonly text = input.required<string>();
  readonly inputMode = input<'text' | 'numeric'>('text');
  readonly saved = output<string>();
  readonly cancelled = output();

  protected readonly icons = { save: faCircleCheck, cancel: faCircleXmark };

  constructor() {
    // Only once: the record may change while somebody is typing.
    afterNextRender(() => {
      const field = this.field().nativeElement;
      field.value = this.text();
      field.select();
    });
  }

  protected save(): void {
    const text = this.field().nativeElement.value;
    this.goBack();
    this.saved.emit(text);
  }

  protected cancel(): void {
    this.goBack();
    this.cancelled.emit();
  }

  private goBack(): void {
    if (this.opener instanceof HTMLElement) this.opener.focus();
  }
}
