import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/**
 * Writes the name of the column into every cell of a table. On narrow windows, the style sheet then shows each row as a
 * card of labelled values.
 */
@Directive({ selector: 'table[matTableResponsive]' })
export class MatTableResponsiveDirective {
  private readonly table = inject<ElementRef<HTMLTableElement>>(ElementRef).nativeElement;

  constructor() {
    const observer = new MutationObserver(() => this.labelCells());
    inject(DestroyRef).onDestroy(() => observer.disconnect());
    afterNextRender(() => {
      this.labelCells();
      observer.observe(this.table, { childList: true, characterData: true, subtree: true });
    });
  }

  private labelCells(): void {
    const names = Array.from(this.table.tHead?.rows[0]?.cells ?? [], (cell) => cell.textContent.trim());
    for (const row of this.table.tBodies[0]?.rows ?? [])
      names.forEach((name, position) => row.cells[position]?.setAttribute('data-column-name', name));
  }
}
