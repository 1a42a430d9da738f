import { Component, input } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons';
import type { Membership } from './membership';

/** What a membership includes. */
@Component({
  selector: 'app-benefit-list',
  imports: [FaIconComponent],
  template: `
    <ul>
      @for (benefit of benefits(); track benefit.name) {
        <li>
          <fa-icon [icon]="icons.included" />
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

    fa-icon {
      color: var(--vidadi-success);
    }
  `,
})
export class BenefitListComponent {
  readonly benefits = input.required<NonNullable<Membership['benefits']>>();

  protected readonly icons = { included: faCircleCheck };
}
