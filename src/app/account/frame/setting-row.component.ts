import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeLostFocus } from '../../shared/widgets/takes-focus.directive';
import { SuccessMatCardComponent } from './success-mat-card.component';

/**
 * Shows one setting: its present value or, once "Edit" was pressed, the form that changes it. The page projects
 * whichever is needed. A link with the attribute "rowAction" replaces that button.
 */
@Component({
  selector: 'app-setting-row',
  imports: [SuccessMatCardComponent],
  template: `
    <h3>{{ label() }}</h3>
    <div class="value"><ng-content /></div>
    <span role="status">
      @if (isSaved()) {
        <app-success-mat-card />
      }
    </span>
    @if (!editing()) {
      <span class="action">
        <ng-content select="[rowAction]">
          <button #edit type="button" class="link" (click)="open()">
            Edit
            <span class="visually-hidden">{{ label() }}</span>
          </button>
        </ng-content>
      </span>
    }
  `,
  styleUrl: './setting-row.component.scss',
  host: { '[class.editing]': 'editing()' },
})
export class SettingRowComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly editButton = viewChild<ElementRef<HTMLElement>>('edit');

  readonly label = input.required<string>();

  private readonly isOpen = signal(false);
  readonly editing = this.isOpen.asReadonly();
  protected readonly isSaved = signal(false);

  /** Ends editing, and shows "Saved!" if something was saved. */
  close(isSaved = false): void {
    this.isOpen.set(false);
    this.isSaved.set(isSaved);
    // By the time of the reply, the user may be typing in another row.
    this.afterRender(() => takeLostFocus(this.editButton()?.nativeElement ?? null));
  }

  protected open(): void {
    this.isOpen.set(true);
    this.isSaved.set(false);
    this.afterRender(() => this.element.querySelector<HTMLElement>('input, select, textarea')?.focus());
  }

  /**
   * Moves the focus once the view has changed: the pressed button disappears, and the keyboard continues from what
   * replaces it.
   */
  private afterRender(focus: () => void): void {
    afterNextRender(focus, { injector: this.injector });
  }
}
