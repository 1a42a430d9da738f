import {
  afterNextRender,
  booleanAttribute,
  Component,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
} from '@angular/core';
import type { IconDefinition } from '@fortawesome/free-solid-svg-icons';
import { IconComponent } from '../../../shared/widgets/icon.component';
import { BookingAnswers, PickStep } from '../../stored/booking-answers';
import { SaveCancelSummaryButtonsComponent } from './save-cancel-summary-buttons.component';

/**
 * The frame around one part of a booking. It shows the present state or, once the customer has pressed "Edit", an
 * editor. Its host projects the one that is needed. An editor changes the booking only on "Save", so "Cancel" just
 * closes it.
 */
@Component({
  selector: 'app-summary-card',
  imports: [IconComponent, SaveCancelSummaryButtonsComponent],
  template: `
    <header class="card-heading">
      <app-icon [icon]="icon()" />
      <h2>{{ heading() }}</h2>
      @if (!editing()) {
        <button type="button" class="link" (click)="open()">
          Edit
          <span class="visually-hidden">{{ heading() }}</span>
        </button>
      }
    </header>
    <ng-content />
    @if (editing()) {
      @if (isReminded()) {
        <p class="notice notice-warning" role="alert">{{ reminder() }}</p>
      }
      <app-save-cancel-summary-buttons
        [showSaveButton]="showSaveButton()"
        [canSave]="canSave()"
        (cancelled)="cancel()"
        (save)="save.emit()"
      />
    }
  `,
  host: { class: 'card', role: 'group', tabindex: '-1', '[attr.aria-label]': 'heading()' },
})
export class SummaryCardComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly answers = inject(BookingAnswers);

  readonly heading = input.required<string>();
  readonly icon = input.required<IconDefinition>();
  /** The step that asks the same question. What is picked in the editor counts as picked there until it is saved. */
  readonly step = input<PickStep>();
  readonly showSaveButton = input(true, { transform: booleanAttribute });
  readonly canSave = input(true, { transform: booleanAttribute });
  readonly save = output();

  private readonly isOpen = signal(false);
  readonly editing = this.isOpen.asReadonly();
  protected readonly isReminded = signal(false);

  close(): void {
    this.isOpen.set(false);
    this.isReminded.set(false);
    this.focus();
    // The editor may have been so long that its card is now outside the window.
    afterNextRender(() => this.element.scrollIntoView({ block: 'nearest' }), { injector: this.injector });
  }

  protected cancel(): void {
    const step = this.step();
    if (step) this.answers.picked(step).set(null);
    this.close();
  }

  /** Shows a message that nothing is booked while this editor is open. */
  remind(): void {
    this.isReminded.set(true);
    // Scrolls to the end of the editor, where its buttons are.
    afterNextRender(() => this.element.scrollIntoView({ block: 'end' }), { injector: this.injector });
  }

  protected open(): void {
    this.isOpen.set(true);
    this.focus();
  }

  protected reminder(): string {
    return this.showSaveButton()
      ? 'Please save or cancel this change before you book.'
      : 'Please choose a vehicle or cancel this change before you book.';
  }

  /** The pressed button disappears, so the card takes the focus, and the keyboard continues from here. */
  private focus(): void {
    this.element.focus();
  }
}
