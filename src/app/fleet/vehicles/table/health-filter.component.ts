import { Component, computed, input, model } from '@angular/core';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { faSquare } from '@fortawesome/free-regular-svg-icons/faSquare';
import { faFilter } from '@fortawesome/free-solid-svg-icons/faFilter';
import { faSquareCheck } from '@fortawesome/free-solid-svg-icons/faSquareCheck';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { HEALTH_COLORS, HEALTH_TEXTS, HealthColor } from '../records/vehicle-health';

/**
 * The heading of the column with the vehicles' health. It says how many vehicles need attention, and has a menu that
 * filters the list by health.
 */
@Component({
  selector: 'app-health-filter',
  imports: [IconComponent, MatMenu, MatMenuItem, MatMenuTrigger],
  template: `
    <button type="button" class="column" [matMenuTriggerFor]="menu">
      Health
      @if (urgent(); as color) {
        <span class="count {{ color }}">{{ counts()[color] }}</span>
      } @else {
        <!-- Keeps the room for the number, so that no column moves when it appears. -->
        <span class="count"></span>
      }
      <app-icon [icon]="icons.filter" />
    </button>
    <mat-menu #menu xPosition="before">
      @for (color of colors; track color) {
        @let isChosen = chosen().includes(color);
        <button
          mat-menu-item
          role="menuitemcheckbox"
          [attr.aria-checked]="isChosen"
          [disabled]="counts()[color] === 0 && !isChosen"
          (click)="toggle(color)"
        >
          <app-icon [icon]="isChosen ? icons.chosen : icons.free" />
          {{ texts[color] }}
          <span class="count {{ counts()[color] ? color : 'zero' }}">{{ counts()[color] }}</span>
        </button>
      }
    </mat-menu>
  `,
  styleUrl: './health-filter.component.scss',
})
export class HealthFilterComponent {
  readonly counts = input.required<Readonly<Record<HealthColor, number>>>();
  readonly chosen = model.required<readonly HealthColor[]>();

  /** The worst colour of any vehicle, or nothing if all are well. */
  protected readonly urgent = computed(() =>
    (['red', 'yellow'] as const).find((color) => this.counts()[color] > 0),
  );

  protected readonly colors = HEALTH_COLORS;
  protected readonly texts = HEALTH_TEXTS;
  protected readonly icons = { filter: faFilter, chosen: faSquareCheck, free: faSquare };

  protected toggle(color: HealthColor): void {
    this.chosen.update((chosen) =>
      chosen.includes(color) ? chosen.filter((other) => other !== color) : [...chosen, color],
    );
  }
}
