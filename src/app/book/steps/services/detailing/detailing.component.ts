/*
 * Leads the customer through two levels: first a category, then an option within it. The open
 * category decides which level is current, what `action` offers and whether `back` has something
 * to close. The selected option is kept apart from it, so closing a category doesn't discard the
 * choice. `finished` combines the option's service with the notes.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { faChevronRight } from '@fortawesome/free-solid-svg-icons/faChevronRight';
import type { ServiceItem } from '../../../../core/records/service-item';
import { IconComponent } from '../../../../shared/widgets/icon.component';
import { ServiceNotesComponent } from '../service-notes.component';
import { ServicePanel } from '../service-panel';
import { priceAlone } from '../service-price';
import { detailCategories, DetailCategory } from './detail-categories';
import { FormattedTextDirective } from '../../../../shared/widgets/formatted-text.directive';

/** The panel for cleaning: it asks what the customer wants to have cleaned, and how thoroughly. */
@Component({
  selector: 'app-detailing',
  imports: [FormattedTextDirective, IconComponent, ServiceNotesComponent],
  templateUrl: './detailing.component.html',
  host: { class: 'stack' },
})
export class DetailingComponent extends ServicePanel {
  private readonly injector = inject(Injector);
  private readonly heading = viewChild<ElementRef<HTMLElement>>('heading');

  override readonly component = 'detailing';

  /**
   * Starts with the wanted option and returns to it whenever that changes.
   */
  protected readonly selectedOption = linkedSignal(() => this.wantedOption());
  protected readonly notes = this.storedAnswers(() => this.formerNotes());
  override readonly price = priceAlone(this.choice, () => this.selectedOption()?.service);

  protected readonly categories = computed(() => detailCategories(this.entry().options));
  /**
   * The category that holds the current choice, which need not be the open one. Options are
   * compared by identity, which works because detailCategories passes the option objects on
   * unchanged.
   */
  protected readonly chosenCategory = computed(() =>
    this.categories().find(({ catalogOptions }) =>
      catalogOptions.some(({ option }) => option === this.selectedOption()),
    ),
  );
  /** The open category. At first this is the category of the option that was chosen before. */
  protected readonly selectedCategory = linkedSignal<DetailCategory | undefined>(() => {
    // Reading `selectedOption` here instead would reset the open category each time another option
    // is selected.
    const wanted = this.wantedOption();
    return this.categories().find(({ catalogOptions }) =>
      catalogOptions.some(({ option }) => option === wanted),
    );
  });
  protected readonly icons = { next: faChevronRight };

  override readonly action = computed(() => (this.selectedCategory() ? 'select' : null));
  override readonly ready = computed(() => !!this.selectedOption()?.service);

  override readonly finished = computed<ServiceItem | null>(() => {
    const service = this.selectedOption()?.service;
    return service ? { ...service, notes: this.notes() } : null;
  });

  override back(): boolean {
    // False means that there was nothing to close here, so the step back is left to the caller.
    if (!this.selectedCategory()) return false;
    this.selectedCategory.set(undefined);
    return true;
  }

  protected clickCategory(category: DetailCategory): void {
    // Opening a category selects no option, so `ready` doesn't change.
    this.selectedCategory.set(category);
    // The pressed button has disappeared, and the focus with it.
    afterNextRender(() => this.heading()?.nativeElement.focus(), { injector: this.injector });
  }
}
