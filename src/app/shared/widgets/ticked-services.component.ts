/*
 * Shows the services that pass the filter pipe as a list with a tick before each name. A
 * description appears only below a custom service that has one; for other services it is left out
 * even if it is filled in. The entries are tracked by their position, so the same service may
 * occur twice.
 */
import { Component, input } from '@angular/core';
import { faSquareCheck } from '@fortawesome/free-solid-svg-icons/faSquareCheck';
import { SERVICE_CODE } from '../../core/constants/services';
import type { ServiceLine } from '../../core/records/job';
import { ServiceFilterPipe } from '../pipes/service-filter.pipe';
import { IconComponent } from './icon.component';

/** Lists the services of a quote. */
@Component({
  selector: 'app-ticked-services',
  imports: [IconComponent, ServiceFilterPipe],
  template: `
    <ul>
      @for (service of services() | serviceFilter; track $index) {
        <li>
          <app-icon [icon]="icons.included" />
          <div>
            <strong>{{ service.name }}</strong>
            @if (service.serviceCode === custom && service.description) {
              <div class="quiet">{{ service.description }}</div>
            }
          </div>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--vidadi-space-s);
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: flex;
      gap: 12px;
    }

    div {
      min-width: 0;
    }

    app-icon {
      color: var(--mat-sys-primary);
    }
  `,
})
export class TickedServicesComponent {
  readonly services = input<readonly ServiceLine[]>();

  /**
   * The template can reach only members of the class, not imported constants, so the code it
   * compares with is kept here.
   */
  protected readonly custom = SERVICE_CODE.CUSTOM;
  protected readonly icons = { included: faSquareCheck };
}
