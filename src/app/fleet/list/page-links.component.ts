import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';
import { faChevronLeft } from '@fortawesome/free-solid-svg-icons/faChevronLeft';
import { faChevronRight } from '@fortawesome/free-solid-svg-icons/faChevronRight';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PagerService } from '../../shared/widgets/pager.service';

const MOST_LINKS = 9;

/**
 * Page links for dense lists: they need little room, and also lead to the last page. Lists for customers use
 * `<app-pager>`, which has words. The host gets the rows of a page from `PagerService.pageOf`.
 */
@Component({
  selector: 'app-page-links',
  imports: [IconComponent],
  templateUrl: './page-links.component.html',
  styleUrl: './page-links.component.scss',
})
export class PageLinksComponent {
  private readonly pagerService = inject(PagerService);

  /** How many entries the list has. */
  readonly total = input.required<number>();
  readonly pageSize = input.required<number>();
  readonly page = model(1);
  /** The name for screen readers. It differs if a page has several of these. */
  readonly label = input('Pagination');
  /** Shows the links even if there is only one page. */
  readonly alwaysShown = input(false, { transform: booleanAttribute });

  protected readonly pager = computed(() =>
    this.pagerService.getPager(this.total(), this.page(), {
      pageSize: this.pageSize(),
      mostLinks: MOST_LINKS,
    }),
  );
  protected readonly lastPage = computed(() => Math.max(1, this.pager().totalPages));
  /** The first and the last page can always be reached. */
  protected readonly links = computed(() => {
    const { pages } = this.pager();
    return pages.length > 0 ? [1, ...pages.slice(1, -1), this.lastPage()] : [1];
  });

  protected readonly icons = { previous: faChevronLeft, next: faChevronRight };
}
