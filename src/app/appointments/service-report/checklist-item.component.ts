import { Component, computed, ElementRef, inject, input } from '@angular/core';
import {
  MatExpansionPanel,
  MatExpansionPanelDescription,
  MatExpansionPanelHeader,
  MatExpansionPanelTitle,
} from '@angular/material/expansion';
import { MatProgressBar } from '@angular/material/progress-bar';
import type { ChecklistItem } from '../../core/records/checklist';
import type { Photo } from '../../core/records/photo';
import { ChecklistRangeUnitPipe } from '../../shared/pipes/checklist-range-unit.pipe';
import { checklistItemStatus, getRangeValue, statusLabels } from './checklist-status';
import { StatusMarkComponent } from './status-mark.component';

/** The damage of a windshield by the value of its point. */
const windshieldStatus = [
  'Good',
  '1 Chip',
  '2 Chips',
  '3 Chips',
  '3+ Chips',
  'Damage in line of site -or- larger than 6"',
];

const measureLabels: Readonly<Record<string, string>> = { Brakes: 'Pad Thickness:', Tires: 'Tread depth:' };
const barColours = { good: 'success', bad: 'warning', ugly: 'error', na: '' };
/** Types of points that have no details to show when all is well. */
const closedWhenGood: readonly (string | undefined)[] = ['goodBadUglyNa', 'yesNoNa', 'radio'];

/** Shows one inspected point. It is open when the point needs attention, and closed when all is well. */
@Component({
  selector: 'app-checklist-item',
  imports: [
    ChecklistRangeUnitPipe,
    MatExpansionPanel,
    MatExpansionPanelDescription,
    MatExpansionPanelHeader,
    MatExpansionPanelTitle,
    MatProgressBar,
    StatusMarkComponent,
  ],
  templateUrl: './checklist-item.component.html',
  styleUrls: ['./panel.scss', './checklist-item.component.scss'],
})
export class ChecklistItemComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly item = input.required<ChecklistItem>();
  /** The photos of the whole job. The caption of each names the point that it belongs to. */
  readonly jobPhotos = input<readonly Photo[]>([]);

  protected readonly status = computed(() => checklistItemStatus(this.item()));
  protected readonly statusLabels = statusLabels;
  protected readonly mark = computed(() => {
    const status = this.status();
    return status === 'na' ? null : status;
  });
  protected readonly isMeasured = computed(() => this.item().type === 'range');
  protected readonly startsOpen = computed(() => this.isMeasured() || this.status() !== 'good');
  protected readonly staysClosed = computed(
    () => this.status() === 'good' && closedWhenGood.includes(this.item().type),
  );

  protected readonly measureLabel = computed(() => {
    const { category = '', name } = this.item();
    return measureLabels[category] ?? name;
  });
  protected readonly percent = computed(() => getRangeValue(this.item()));
  protected readonly barColour = computed(() => {
    const status = this.status();
    return status === 'good' && this.item().followUpServices ? 'recommend' : status && barColours[status];
  });
  protected readonly damage = computed(() => {
    const { name, value } = this.item();
    return name === 'Front Windshield' ? windshieldStatus[Number(value)] : undefined;
  });
  protected readonly photos = computed(() =>
    this.jobPhotos().filter(({ caption }) => caption === this.item().name),
  );

  /** Puts the title into the middle. In the middle of a high panel it would be behind the filter at the top. */
  scrollIntoView(): void {
    const title = this.element.querySelector('mat-expansion-panel-header');
    title?.scrollIntoView({ behavior: 'smooth', block: 'center' });
  }
}
