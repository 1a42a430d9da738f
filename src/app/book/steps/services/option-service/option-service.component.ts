/*
 * Lets the customer pick one option of an entry and builds the finished service from it. The
 * selected option drives the price, the description, the notes and whether the panel is ready.
 * Notes are kept per option in a map, so switching between options changes which text is shown
 * without losing the others.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import type { CatalogOption, ServiceItem } from '../../../../core/records/service-item';
import { UserService } from '../../../../core/user/user.service';
import { isOutOfArea } from '../../../../core/utilities/markets';
import { BasicServiceNotesComponent } from '../basic-service-notes.component';
import { ServicePanel } from '../service-panel';
import { priceAlone } from '../service-price';
import { FormattedTextDirective } from '../../../../shared/widgets/formatted-text.directive';

/** The panel for an entry with options: it asks which option the customer wants. */
@Component({
  selector: 'app-option-service',
  imports: [BasicServiceNotesComponent, FormattedTextDirective],
  template: `
    @if (description()) {
      <p [appFormattedText]="description()"></p>
    }
    <fieldset class="choices" [attr.aria-label]="entry().name">
      @for (option of entry().options; track $index) {
        <label class="choice">
          <input
            type="radio"
            name="option"
            [checked]="option === selectedOption()"
            [disabled]="!option.service"
            (change)="selectedOption.set(option)"
          />
          <span>{{ option.name }}</span>
        </label>
      }
    </fieldset>
    @if (showsNotes()) {
      <app-basic-service-notes
        [notes]="notes()"
        [service]="selectedOption()?.service"
        (notesChange)="setNotes($event)"
      />
    }
  `,
  host: { class: 'stack' },
})
export class OptionServiceComponent extends ServicePanel {
  private readonly user = inject(UserService).user;

  /**
   * A press on a radio button overwrites this value until the choice changes; then it starts again
   * from the wanted option or, without one, from the first option that has a service.
   */
  protected readonly selectedOption = linkedSignal(
    () => this.wantedOption() ?? this.entry().options?.find(({ service }) => service),
  );
  override readonly price = priceAlone(this.choice, () => this.selectedOption()?.service);
  protected readonly description = computed(() =>
    this.choice().optionsOnly
      ? ''
      : [this.entry().service, this.selectedOption()?.service]
          .flatMap((item) => item?.description || [])
          .join(' '),
  );

  /** The notes about each option. They stay when the customer looks at another option. */
  private readonly notesOfOptions = linkedSignal<ReadonlyMap<CatalogOption | undefined, string>>(
    () => new Map([[this.wantedOption(), this.formerNotes()]]),
  );
  /**
   * An option without an entry in the map has empty notes. At first the map holds only the former
   * notes, under the wanted option.
   */
  protected readonly notes = computed(() => this.notesOfOptions().get(this.selectedOption()) ?? '');
  protected readonly showsNotes = computed(
    () => !this.choice().optionsOnly && !isOutOfArea(this.user().market),
  );

  /**
   * The wanted option is preselected even if it has no service. The button then stays disabled, as
   * it does while the price is loading.
   */
  override readonly ready = computed(() => !this.price().busy && !!this.selectedOption()?.service);

  override readonly finished = computed<ServiceItem | null>(() => {
    const service = this.selectedOption()?.service;
    if (!service) return null;
    // If the field for notes is hidden, the service's own notes stay.
    const notes = this.notes() || (this.showsNotes() ? '' : service.notes);
    // Copies the service instead of changing it, because the original belongs to the catalog
    // entry.
    return { ...service, notes, selected: true };
  });

  protected setNotes(notes: string): void {
    // Needs a new map: a signal compares by identity, so changing the old map in place would not
    // update the notes.
    this.notesOfOptions.update((others) => new Map([...others, [this.selectedOption(), notes]]));
  }
}
