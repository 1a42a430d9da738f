/*
 * Turns the flat list of points into rows with a status and a category heading, and keeps the
 * filter that decides which statuses are shown. The filter state is a two-way model, so the parent
 * owns it and sees each change. After the first render an observer watches an element called
 * before and records whether it has left the view.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { faArrowUp } from '@fortawesome/free-solid-svg-icons/faArrowUp';
import type { ChecklistItem } from '../../core/records/checklist';
import type { Photo } from '../../core/records/photo';
import { IconComponent } from '../../shared/widgets/icon.component';
import { ChecklistItemComponent } from './checklist-item.component';
import { ChecklistItemStatus, checklistItemStatus, isReported, statusLabels } from './checklist-status';
import { StatusMarkComponent } from './status-mark.component';

export type ShownStatuses = Readonly<Record<ChecklistItemStatus, boolean>>;

/** Lists the inspected points of a vehicle by category, with a filter that stays at the top. */
@Component({
  selector: 'app-inspection-checklist',
  imports: [ChecklistItemComponent, IconComponent, MatIconButton, MatSlideToggle, StatusMarkComponent],
  templateUrl: './inspection-checklist.component.html',
  styleUrl: './inspection-checklist.component.scss',
})
export class InspectionChecklistComponent {
  /**
   * Points of one category must follow each other, because a heading is chosen by comparing a
   * point with the one before it.
   */
  readonly items = input.required<readonly ChecklistItem[]>();
  readonly photos = input<readonly Photo[]>([]);
  readonly shownStatuses = model.required<ShownStatuses>();
  readonly clickTop = output();

  protected readonly icons = { up: faArrowUp };
  protected readonly filters = ['ugly', 'bad', 'good'] as const;
  protected readonly statusLabels = statusLabels;

  /**
   * A row gets a heading where the category changes: Brakes, Brakes, Tires gives "Brakes", "" and
   * "Tires". The first row is compared with undefined, so its category counts as new.
   */
  protected readonly rows = computed(() =>
    this.items().map((item, index, items) => ({
      item,
      status: checklistItemStatus(item),
      isReported: isReported(item),
      heading: item.category !== items[index - 1]?.category && item.private !== 1 ? item.category : '',
    })),
  );
  protected readonly isSticky = signal(false);

  private readonly before = viewChild.required<ElementRef<HTMLElement>>('before');
  private readonly shownItems = viewChildren(ChecklistItemComponent);

  constructor() {
    const destroyRef = inject(DestroyRef);
    // The observer needs the rendered element and a browser. In the constructor the required view
    // child can't be read yet.
    afterNextRender(() => {
      // The last change is the newest one. The comparison with false keeps isSticky off if there
      // is no entry.
      const observer = new IntersectionObserver((changes) =>
        this.isSticky.set(changes.at(-1)?.isIntersecting === false),
      );
      observer.observe(this.before().nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }

  /** Scrolls to a point, unless the filter hides it. */
  scrollTo(item: ChecklistItem): void {
    // The point is found by identity, so the caller must pass the same object that is in items. A
    // copy finds nothing, and nothing scrolls.
    this.shownItems()
      .find((shown) => shown.item() === item)
      ?.scrollIntoView();
  }

  /** Returns how many points have this status, including those that the filter hides. */
  protected getItemCount(status: ChecklistItemStatus): number {
    return this.rows().filter((row) => row.status === status).length;
  }

  protected toggleChecklist(status: ChecklistItemStatus, shown: boolean): void {
    // A new object is needed: a signal ignores an update that returns the same reference.
    this.shownStatuses.update((statuses) => ({ ...statuses, [status]: shown }));
  }
}
