/*
 * Lists the vehicle's sizes by id, with null standing for the custom size, and shows three selects
 * once that one is chosen. The list, the caption and the custom check are all derived from the
 * vehicle and the form through tireSizes and chosenSize, so they follow a change of either. The
 * form holds the id and the custom measures; nothing is stored here.
 */
import { Component, computed, inject, input } from '@angular/core';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatFormField, MatLabel } from '@angular/material/form-field';
import { MatOption, MatSelect } from '@angular/material/select';
import { USER_EVENT_TYPE } from '../../../../core/constants/user-event-type';
import type { Vehicle } from '../../../../core/records/vehicle';
import { EventTrackingService } from '../../../../core/tracking/event-tracking.service';
import { SingleChoiceComponent } from '../choices/single-choice.component';
import { chosenSize, TireOptions, tireSizes } from './tire-options';

/**
 * Includes both ends, provided that the step divides the range: numbers(20, 95, 5) has 75 / 5 + 1
 * = 16 entries, from 20 to 95.
 */
const numbers = (first: number, last: number, step: number) =>
  Array.from({ length: (last - first) / step + 1 }, (_, position) => first + position * step);

/** Offers the sizes that fit the vehicle, and lets the customer enter another one. */
@Component({
  selector: 'app-tire-size',
  imports: [FormField, MatFormField, MatLabel, MatOption, MatSelect, SingleChoiceComponent],
  template: `
    <app-single-choice
      [question]="heading()"
      [choices]="sizeIds()"
      [captionOf]="captionOf"
      [formField]="tireOptions().sizeId"
      (picked)="clickTireSizeOption()"
    >
      <ng-template>
        @if (isCustom()) {
          <div class="form-row">
            @for (part of parts; track part.name) {
              <mat-form-field subscriptSizing="dynamic">
                <mat-label>{{ part.name }}</mat-label>
                <mat-select [formField]="tireOptions().customSize[part.field]">
                  @for (number of part.numbers; track number) {
                    <mat-option [value]="number">{{ number }}</mat-option>
                  }
                </mat-select>
              </mat-form-field>
            }
          </div>
        }
      </ng-template>
    </app-single-choice>
  `,
  styles: `
    .form-row {
      grid-template-columns: repeat(auto-fit, minmax(min(100%, 160px), 1fr));
      margin: 0;
    }
  `,
})
export class TireSizeComponent {
  private readonly eventTrackingService = inject(EventTrackingService);

  readonly vehicleData = input.required<Vehicle>();
  readonly tireOptions = input.required<FieldTree<TireOptions>>();

  /**
   * Reads the custom measures too, because tireSizes copies them into its last entry.
   */
  private readonly sizes = computed(() =>
    tireSizes(this.vehicleData(), this.tireOptions().customSize().value()),
  );
  /**
   * A missing id becomes null, the value that the form holds for a custom size.
   */
  protected readonly sizeIds = computed(() => this.sizes().map(({ id }) => id ?? null));
  /**
   * An id that the vehicle's sizes don't contain also counts as custom, since chosenSize then
   * falls back to the last entry.
   */
  protected readonly isCustom = computed(
    () => chosenSize(this.vehicleData(), this.tireOptions()().value()).custom,
  );
  /**
   * The count includes the custom entry, so it is at least 1: three fitting sizes give "We found 4
   * tire options for you".
   */
  protected readonly heading = computed(() => {
    const { length } = this.sizes();
    return `We found ${length} tire ${length > 1 ? 'options' : 'option'} for you`;
  });

  /**
   * Each field must be a key of customSize, which the template uses to find the form field. The
   * const assertion keeps the names as literal types for that lookup.
   */
  protected readonly parts = [
    { name: 'Rim Size', field: 'rimSize', numbers: numbers(10, 30, 1) },
    { name: 'Width', field: 'width', numbers: numbers(105, 395, 10) },
    { name: 'Aspect Ratio', field: 'aspectRatio', numbers: numbers(20, 95, 5) },
  ] as const;

  /**
   * An arrow function, because the template hands it to the choice component as a value and it
   * still needs this component's sizes. A 225/65R17 tire reads 17" Wheel 225/65-17.
   */
  protected readonly captionOf = (sizeId: number | null) => {
    const size = this.sizes().find(({ id }) => id === sizeId);
    return !size || size.custom
      ? 'Custom Size'
      : `${size.rimSize}" Wheel ${size.width}/${size.aspectRatio}-${size.rimSize}`;
  };

  protected clickTireSizeOption(): void {
    // These clicks have always had this name in the event log.
    this.eventTrackingService.trackClickEvent('tire-type', 'click', USER_EVENT_TYPE.CLICK_TIRE_SIZE);
  }
}
