import { Component, model } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faXmark, IconDefinition } from '@fortawesome/free-solid-svg-icons';

@Component({
  selector: 'app-vidadi-modal-header',
  imports: [FaIconComponent, MatDialogClose, MatDialogTitle, MatIconButton],
  template: `
    @if (icon(); as icon) {
      <fa-icon class="icon" [icon]="icon" />
    }
    <h2 mat-dialog-title>{{ title() }}</h2>
    <button matIconButton mat-dialog-close aria-label="Close">
      <fa-icon [icon]="icons.close" />
    </button>
  `,
  styleUrl: './vidadi-modal-header.component.scss',
})
export class VidadiModalHeaderComponent {
  protected readonly icons = { close: faXmark };

  readonly icon = model<IconDefinition>();
  readonly title = model('');
}
