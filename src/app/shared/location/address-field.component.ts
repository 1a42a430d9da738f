/*
 * Offers address suggestions during typing and reports the chosen one to the form around it.
 * Typing sets `typed`, which after a pause leads to a query whose result fills `suggestions`. A
 * choice is looked up in that list, and `placeChosen` emits its text together with a promise of
 * the place. Failures of the map service are logged and become an empty list or null, so the field
 * stays usable for plain typing.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { FieldTree, FormField } from '@angular/forms/signals';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatError, MatFormField, MatHint, MatLabel } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { faCircleExclamation } from '@fortawesome/free-solid-svg-icons/faCircleExclamation';
import { debounceTime, switchMap } from 'rxjs';
import { SEARCH_COUNTRY } from '../../core/constants/places';
import { SETTINGS } from '../../platform/settings';
import { consoleLog } from '../../platform/log';
import type { Place, Places, PlaceSuggestion } from '../../platform/maps/places';
import { withPatience } from '../../platform/patience';
import { HideSuggestionsDirective } from '../forms/hide-suggestions.directive';
import { IconComponent } from '../widgets/icon.component';
import type { AddressChoice } from './chosen-address';

/** The map service is asked after a pause of this length in the typing, in milliseconds. */
const PAUSE = 200;

/**
 * A field for the street line of an address, with suggestions from the map service. Without that service it is a plain
 * field. Projected content appears below it while it is invalid.
 */
@Component({
  selector: 'app-address-field',
  imports: [
    HideSuggestionsDirective,
    IconComponent,
    FormField,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatError,
    MatFormField,
    MatHint,
    MatInput,
    MatLabel,
    MatOption,
  ],
  template: `
    <mat-form-field>
      <mat-label>Address</mat-label>
      <input
        #text
        matInput
        placeholder="1200 Pine Street"
        [formField]="field()"
        [matAutocomplete]="list"
        (click)="fieldClick.emit()"
        (input)="typed.set(text.value)"
      />
      @if (isBareStreet()) {
        <mat-hint role="status">
          <app-icon [icon]="icons.warning" />
          It looks like your location may not be valid. Are you sure?
        </mat-hint>
      }
      @if (showsError()) {
        <mat-error><ng-content /></mat-error>
      }
      <mat-autocomplete
        #list
        hideSingleSelectionIndicator
        aria-label="Suggestions"
        (optionSelected)="choose($event.option.value)"
      >
        @for (suggestion of suggestions(); track suggestion.id) {
          <mat-option [value]="suggestion.text">{{ suggestion.text }}</mat-option>
        }
        <p class="source" translate="no">{{ places()?.source }}</p>
      </mat-autocomplete>
    </mat-form-field>
  `,
  styles: `
    mat-hint {
      color: var(--vidadi-warning);
    }
    .source {
      margin: 0;
      padding: 8px 16px;
      color: var(--mat-sys-on-surface-variant);
      font:
        400 0.75rem/1rem Roboto,
        sans-serif;
      text-align: end;
    }
  `,
})
export class AddressFieldComponent {
  private readonly outside = inject(SETTINGS).outside;
  private readonly errorStateMatcher = inject(ErrorStateMatcher);

  readonly field = input.required<FieldTree<string>>();
  /**
   * Passed along with a query. A change takes effect with the next typed text, since it starts no
   * query itself.
   */
  readonly onlyAddresses = input(false);
  /** The address has no house number, so the technician would have to search in the whole street. */
  readonly isBareStreet = input(false);
  readonly fieldClick = output();
  readonly placeChosen = output<AddressChoice>();

  /**
   * The map service. The field always uses the same object, since each one knows only the places that it has suggested
   * itself.
   */
  protected readonly places = signal<Places | null>(null);

  /**
   * The text to find suggestions for, which can differ from the field's value: input events set
   * it, and a choice empties it.
   */
  protected readonly typed = signal('');
  /**
   * `switchMap` drops the answer to an earlier text, so a slow reply for "12 Pi" can't replace the
   * suggestions for "12 Pine".
   */
  protected readonly suggestions = toSignal(
    toObservable(this.typed).pipe(
      debounceTime(PAUSE),
      switchMap((text) => this.suggest(text)),
    ),
    { initialValue: [] },
  );
  /**
   * The method is optional in the matcher. Without it the result is false, and no error appears.
   */
  protected readonly showsError = computed(() => !!this.errorStateMatcher.isSignalErrorState?.(this.field()));
  protected readonly icons = { warning: faCircleExclamation };

  /**
   * The option's value is the text, because the autocomplete writes it into the input. The
   * suggestion with the id has to be found again by that text.
   */
  protected choose(text: string): void {
    const suggestion = this.suggestions().find((each) => each.text === text);
    // Empties the list after the pause. It also lets the same text count as a change if the user
    // types it again.
    this.typed.set('');
    // The place is still a promise here, so the form learns of the choice at once and can handle
    // typing that happens before the details arrive.
    if (suggestion) this.placeChosen.emit({ text, place: withPatience(this.placeOf(suggestion)) });
  }

  /**
   * Must not reject: an error would end the stream behind `suggestions`, and reading that signal
   * would throw from then on.
   */
  private async suggest(text: string): Promise<readonly PlaceSuggestion[]> {
    if (!text) return [];
    try {
      // The service is requested with the first text that isn't empty. If that fails, `places`
      // stays null and the next query tries again.
      const places = this.places() ?? (await this.outside.places());
      this.places.set(places);
      return await places.suggest(text, SEARCH_COUNTRY, this.onlyAddresses());
    } catch (failure) {
      consoleLog(failure);
      return [];
    }
  }

  /**
   * Asks the same `places` object that made the suggestion. Null stands both for a failure and for
   * a place without details.
   */
  private async placeOf({ id }: PlaceSuggestion): Promise<Place | null> {
    try {
      return (await this.places()?.details(id)) ?? null;
    } catch (failure) {
      consoleLog(failure);
      return null;
    }
  }
}
