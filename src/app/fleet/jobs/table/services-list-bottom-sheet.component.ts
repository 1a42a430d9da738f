/*
 * Shows the names of a visit's services in a bottom sheet, in the order of the array.
 * `VisitTableComponent.showServices` opens the sheet, and the button dismisses it without a
 * result.
 */
import type { Visit } from '../../../core/records/job';
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_BOTTOM_SHEET_DATA, MatBottomSheetRef } from '@angular/material/bottom-sheet';

/** Lists all services of an appointment or a quote. Its row in the table names only the first. */
@Component({
  selector: 'app-services-list-bottom-sheet',
  imports: [MatButton],
  template: `
    <ul aria-label="Services">
      @for (service of data.services; track $index) {
        <li>{{ service.name }}</li>
      }
    </ul>
    <button matButton="outlined" type="button" (click)="close()">Close</button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--vidadi-space);
      padding-block: var(--vidadi-space);
    }

    ul {
      display: grid;
      gap: var(--vidadi-space-s);
      margin: 0;
      padding: 0;
      font-weight: 600;
      list-style: none;
    }
  `,
})
export class ServicesListBottomSheetComponent {
  private readonly sheet = inject(MatBottomSheetRef);
  /**
   * The table passes the whole visit, but only `services` is read here. The type is not checked
   * against what a caller of `open` passes, so data without `services` would still compile.
   */
  protected readonly data = inject<Pick<Visit, 'services'>>(MAT_BOTTOM_SHEET_DATA);

  protected close(): void {
    this.sheet.dismiss();
  }
}
