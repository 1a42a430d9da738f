/*
 * Renders each benefit with an icon, its name and, if there is one, its description. The rows are
 * tracked by name, so names should be unique within a membership.
 */
import { Component, input } from '@angular/core';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { IconComponent } from '../../shared/widgets/icon.component';
import type { Membership } from './membership';

/** Lists what a membership includes. */
@Component({
  selector: 'app-benefit-list',
  imports: [IconComponent],
  template: `
    <ul>
      @for (benefit of benefits(); track benefit.name) {
        <li>
          <app-icon [icon]="icons.included" />
          <div>
            <strong>{{ benefit.name }}</strong>
            @if (benefit.description) {
              <div class="quiet">{{ benefit.description }}</div>
            }
          </div>
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      display: grid;
      gap: 12px;
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li {
      display: flex;
      gap: 12px;
    }

    app-icon {
      color: var(--vidadi-success);
    }
  `,
})
export class BenefitListComponent {
  /**
   * A membership may lack benefits, but this input takes no undefined: the host has to pass a
   * list, if need be an empty one.
   */
  readonly benefits = input.required<NonNullable<Membership['benefits']>>();

  /**
   * Makes the imported icon available to the template.
   */
  protected readonly icons = { included: faCircleCheck };
}
