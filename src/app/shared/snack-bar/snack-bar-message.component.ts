/*
 * Displays the message that the code opening the snack bar passes as its data, received through
 * `MAT_SNACK_BAR_DATA`.
 */
import { Component, inject } from '@angular/core';
import { MAT_SNACK_BAR_DATA } from '@angular/material/snack-bar';

export interface SnackBarData {
  readonly message: string;
}

@Component({
  selector: 'app-snack-bar-message',
  template: `{{ data.message }}`,
})
export class SnackBarMessageComponent {
  protected readonly data = inject<SnackBarData>(MAT_SNACK_BAR_DATA);
}
