import { Component, inject, input, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { SETTINGS } from '../../platform/settings';
import { SiteLinkDirective } from '../../shared/links/site-link.directive';
import { CurrentPage } from '../current-page';
import { PresentUser } from '../present-user';
import { DropDownComponent } from './drop-down.component';
import { MenuButtonComponent } from './menu-button.component';

/** The header of visitors and consumers. */
@Component({
  selector: 'app-consumer-header',
  imports: [
    DropDownComponent,
    MatButton,
    MenuButtonComponent,
    RouterLink,
    RouterLinkActive,
    SiteLinkDirective,
  ],
  templateUrl: './consumer-header.component.html',
  styleUrls: ['./header.scss', './consumer-header.component.scss'],
})
export class ConsumerHeaderComponent {
  private readonly settings = inject(SETTINGS);
  protected readonly presentUser = inject(PresentUser);
  protected readonly currentPage = inject(CurrentPage);

  readonly shown = input(true);
  /** The side menu is open. */
  readonly menu = model(false);

  protected readonly jobBoard = this.settings.jobBoardUrl;
  /** The public site's home page. The phone app doesn't link to it, because there is no way back from there. */
  protected readonly home = this.settings.app ? null : '/';
}
