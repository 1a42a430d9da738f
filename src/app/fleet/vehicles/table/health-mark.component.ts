import { Component, computed, input } from '@angular/core';
import { faCircleCheck } from '@fortawesome/free-solid-svg-icons/faCircleCheck';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import { faTriangleExclamation } from '@fortawesome/free-solid-svg-icons/faTriangleExclamation';
import { HEALTH_TEXTS, VehicleHealth } from '../records/vehicle-health';

const icons = { red: faTriangleExclamation, yellow: faCircleExclamation, green: faCircleCheck };

/** Shows a vehicle's health, or that it is not known yet. */
@Component({
  selector: 'app-health-mark',
  template: `
    @if (found(); as found) {
      <svg viewBox="0 0 512 512" aria-hidden="true" [class]="found.color">
        <path [attr.d]="found.outline" />
      </svg>
      <span class="visually-hidden">{{ found.text }}</span>
      {{ found.count }}
    } @else if (health()) {
      N/A
    } @else {
      <span class="waiting"><span class="visually-hidden">Loading</span></span>
    }
  `,
  styleUrl: './health-mark.component.scss',
})
export class HealthMarkComponent {
  readonly health = input<VehicleHealth>();

  protected readonly found = computed(() => {
    const { type: color = 'none', length = 0 } = this.health() ?? {};
    if (color === 'none') return null;
    const count = color === 'green' ? '' : `(${length})`;
    return { color, outline: icons[color].icon[4], text: HEALTH_TEXTS[color], count };
  });
}
