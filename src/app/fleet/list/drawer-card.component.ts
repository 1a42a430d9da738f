import { Component, computed, input, output, signal } from '@angular/core';
import { faCircleArrowLeft } from '@fortawesome/free-solid-svg-icons/faCircleArrowLeft';
import { faCircleArrowRight } from '@fortawesome/free-solid-svg-icons/faCircleArrowRight';
import { IconComponent } from '../../shared/widgets/icon.component';
import { SwipeDirective } from './swipe.directive';

/**
 * An entry of a list on a phone. A press selects it. A swipe, or the arrow at its end, opens a drawer with its buttons,
 * which are projected into the slot "actions".
 */
@Component({
  selector: 'app-drawer-card',
  imports: [IconComponent, SwipeDirective],
  template: `
    <div class="entry" [class.marked]="marked()" (appSwipe)="isOpen.set($event === opensTo())">
      <button type="button" class="content" [attr.aria-pressed]="marked()" (click)="pressed.emit()">
        <ng-content />
      </button>
      <div class="actions" [hidden]="!isOpen()"><ng-content select="[slot=actions]" /></div>
      @if (hasActions()) {
        <button
          type="button"
          class="arrow"
          [attr.aria-label]="'Actions for ' + name()"
          [attr.aria-expanded]="isOpen()"
          (click)="isOpen.set(!isOpen())"
        >
          <app-icon [icon]="arrow()" />
        </button>
      }
    </div>
  `,
  styleUrl: './drawer-card.component.scss',
})
export class DrawerCardComponent {
  /** Says whose buttons the arrow shows. */
  readonly name = input.required<string>();
  readonly marked = input(false);
  /** The direction of the swipe that opens the drawer. The opposite one closes it. */
  readonly opensTo = input.required<'left' | 'right'>();
  /** Whether the entry has buttons. Without them there is no drawer to open. */
  readonly hasActions = input(true);
  readonly pressed = output();

  protected readonly isOpen = signal(false);
  protected readonly arrow = computed(() => (this.isOpen() ? faCircleArrowLeft : faCircleArrowRight));
}
