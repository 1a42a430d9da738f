import { Directive, output, signal } from '@angular/core';

/** Reports a file that the user drops on the element. */
@Directive({
  selector: '[appDragDrop]',
  host: {
    '[class.dragged-over]': 'isOver()',
    '(dragover)': 'mark($event, true)',
    '(dragleave)': 'mark($event, false)',
    '(drop)': 'drop($event)',
  },
})
export class DragDropDirective {
  readonly fileDropped = output<File>();
  protected readonly isOver = signal(false);

  /**
   * Marks the element while a file is above it. It also prevents the browser from opening the file in place of the
   * client.
   */
  protected mark(event: Event, isOver: boolean): void {
    event.preventDefault();
    event.stopPropagation();
    this.isOver.set(isOver);
  }

  protected drop(event: DragEvent): void {
    this.mark(event, false);
    const file = event.dataTransfer?.files[0];
    if (file) this.fileDropped.emit(file);
  }
}
