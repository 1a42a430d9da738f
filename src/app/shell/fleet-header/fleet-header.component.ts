/*
 * Supplies the header's template with the present user, the icons and the state of the drop-down
 * menu. The two inputs come from the parent, while the user and the current address come from
 * injected services. The menu state is tied to the address, so that going to another page closes
 * whatever was open.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { faHouse } from '@fortawesome/free-solid-svg-icons/faHouse';
import { faListCheck } from '@fortawesome/free-solid-svg-icons/faListCheck';
import { faUser } from '@fortawesome/free-solid-svg-icons/faUser';
import { faWrench } from '@fortawesome/free-solid-svg-icons/faWrench';
import { IconComponent } from '../../shared/widgets/icon.component';
import { CurrentPage } from '../current-page';
import { DropDownComponent } from '../header/drop-down.component';
import { MenuButtonComponent } from '../header/menu-button.component';
import { PresentUser } from '../present-user';
import { FleetMenuComponent } from './fleet-menu.component';

/** The header of fleet users. */
@Component({
  selector: 'app-fleet-header',
  imports: [
    DropDownComponent,
    IconComponent,
    FleetMenuComponent,
    MenuButtonComponent,
    RouterLink,
    RouterLinkActive,
  ],
  templateUrl: './fleet-header.component.html',
  styleUrls: ['../header/header.scss', './fleet-header.component.scss'],
})
export class FleetHeaderComponent {
  protected readonly presentUser = inject(PresentUser);

  /** A master account, which sets the approval limits. */
  readonly isMaster = input(false);
  readonly loginName = input('');

  /**
   * Can be set like any writable signal, but falls back to false whenever the address changes.
   * While the address stays the same, the state is kept.
   */
  protected readonly menu = linkedSignal({
    source: inject(CurrentPage).address,
    computation: () => false,
  });
  protected readonly icons = { home: faHouse, management: faListCheck, service: faWrench, user: faUser };
}
