import { Component, computed, input } from '@angular/core';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faCircleCheck, faCircleExclamation, faTriangleExclamation } from '@fortawesome/free-solid-svg-icons';
import { VidadiSpinnerComponent } from '../../../shared/spinners/vidadi-spinner.component';
import { HEALTH_TEXTS, VehicleHealth } from '../records/vehicle-health';

const icons = { red: faTriangleExclamation, yellow: faCircleExclamation, green: faCircleCheck };

/** How healthy a vehicle is, or that nobody knows yet. */
@Component({
  selector: 'app-health-mark',
  imports: [FaIconComponent, VidadiSpinnerComponent],
  template: `
    @if (health(); as health) {
      @if (health.type === 'none') {
        N/A
      } @else {
        <fa-icon [class]="health.type" [icon]="icon()" />
        <span class="visually-hidden">{{ text() }}</span>
        @if (health.type !== 'green') {
          ({{ health.length }})
        }
      }
    } @else {
      <app-vidadi-spinner diameter="20" />
    }
  `,
  styleUrl: './health-colors.scss',
})
export class HealthMarkComponent {
  readonly health = input<VehicleHealth>();

  private readonly color = computed(() => {
    const type = this.health()?.type ?? 'none';
    return type === 'none' ? 'green' : type;
  });
  protected readonly icon = computed(() => icons[this.color()]);
  protected readonly text = computed(() => HEALTH_TEXTS[this.color()]);
}
