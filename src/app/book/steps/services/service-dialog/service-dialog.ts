/*
 * Opens a dialog that joins a shell, which holds the panel, with the buttons that control it. The
 * choice goes in through the function's inputs and down to the shell. The answer comes back up
 * from the buttons through a single output, which closes the dialog and settles the promise.
 */
import { Component, inject, Injector, input, output } from '@angular/core';
import { faScrewdriverWrench } from '@fortawesome/free-solid-svg-icons/faScrewdriverWrench';
import type { ServiceItem } from '../../../../core/records/service-item';
import { UserService } from '../../../../core/user/user.service';
import { InfoBannerComponent } from '../../../cart/info-banner.component';
import { openComponentDialog } from '../../../../shared/dialogs/component-dialog';
import type { VidadiModalService } from '../../../../shared/modal/vidadi-modal.service';
import type { ServiceChoice } from '../service-choice';
import { ServiceShellComponent } from '../service-shell/service-shell.component';
import { ServiceButtonsComponent } from './service-buttons.component';

/**
 * Asks for the details of a service. Returns the finished service with its notes, or nothing if the customer closed the
 * dialog. Pass the injector of the page, which stores what the customer enters.
 */
export function openServiceDialog(
  modal: VidadiModalService,
  choice: ServiceChoice,
  injector: Injector,
): Promise<ServiceItem | undefined> {
  return openComponentDialog(modal, ServiceDialogComponent, {
    title: 'Service Options & Details',
    icon: faScrewdriverWrench,
    inputs: { choice },
    // Both ways out of the buttons use this output: a selected service is emitted as it is, and
    // cancelling emits undefined.
    closeOn: (dialog) => [dialog.answered],
    injector,
  });
}

/**
 * The template reads the panel from the shell through `#shell`. The buttons exist only while there
 * is a panel, because it is a required input of theirs.
 */
@Component({
  selector: 'app-service-dialog',
  imports: [InfoBannerComponent, ServiceButtonsComponent, ServiceShellComponent],
  template: `
    @if (isNewFleetUser) {
      <app-info-banner />
    }
    <app-service-shell #shell [choice]="choice()" />
    @if (shell.panel(); as panel) {
      <app-service-buttons
        [panel]="panel"
        (selected)="answered.emit($event)"
        (cancelled)="answered.emit(undefined)"
      />
    }
  `,
  styles: `
    /* Stays visible while a long panel scrolls, and covers the dialog's lower padding. */
    app-service-buttons {
      --edge: max(var(--vidadi-space-l), env(safe-area-inset-bottom));
      position: sticky;
      bottom: calc(-1 * var(--edge));
      z-index: 1;
      margin-block: calc(-1 * var(--vidadi-space-s)) calc(-1 * var(--edge));
      padding-block: var(--vidadi-space-s) var(--edge);
      background: var(--vidadi-ground);
    }
  `,
  host: { class: 'stack' },
})
export class ServiceDialogComponent {
  readonly choice = input.required<ServiceChoice>();
  /**
   * Undefined means that the customer went back from the panel's first page without selecting
   * anything.
   */
  readonly answered = output<ServiceItem | undefined>();

  /**
   * Read once when the dialog is created, so the banner doesn't appear or vanish while the dialog
   * is open.
   */
  protected readonly isNewFleetUser = inject(UserService).isNewFleetUser();
}
