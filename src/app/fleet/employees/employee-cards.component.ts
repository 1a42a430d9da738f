/*
 * Shows one page of a list of employees as cards and reports what the user picks, without changing
 * any record itself. The parent hands in the list, the selected ids and the ids that may be
 * removed. The list is cut to the current page, and a press on a card or one of its buttons leaves
 * as an output that carries the employee. The page links write the page number back to the parent,
 * which brings up the next cards.
 */
import { Component, computed, inject, input, model, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { faCreditCard } from '@fortawesome/free-solid-svg-icons/faCreditCard';
import { faPencil } from '@fortawesome/free-solid-svg-icons/faPencil';
import { faTrashCan } from '@fortawesome/free-solid-svg-icons/faTrashCan';
import { contactDisplayName } from '../../shared/pipes/contact-display-name.pipe';
import { fullName } from '../../shared/pipes/full-name.pipe';
import { IconComponent } from '../../shared/widgets/icon.component';
import { PagerService } from '../../shared/widgets/pager.service';
import type { Minion } from '../fleet.service';
import { DrawerCardComponent } from '../list/drawer-card.component';
import type { Marks } from '../list/marks';
import { PageLinksComponent } from '../list/page-links.component';
import { PAGE_SIZE } from './employee-list';

/** Longer lists end with a line that counts the employees. */
const FEW = 10;

/** Lists the employees of a fleet on a narrow window. It shows all of them, since there is no search. */
@Component({
  selector: 'app-employee-cards',
  imports: [DrawerCardComponent, IconComponent, MatIconButton, PageLinksComponent],
  template: `
    @for (employee of onPage(); track employee.id) {
      @let isRemovable = isEditable() && removable().has(employee.id);
      <app-drawer-card
        opensTo="right"
        [name]="nameOf(employee)"
        [marked]="marks().has(employee.id)"
        [hasActions]="isEditable() || !isOrganization()"
        (pressed)="pressed.emit(employee)"
      >
        <strong>{{ titleOf(employee) }}</strong>
        <span class="quiet">{{ employee.phone }}</span>
        <span class="quiet">{{ employee.email }}</span>
        <ng-container slot="actions">
          @if (!isOrganization()) {
            <button
              matIconButton
              type="button"
              [attr.aria-label]="'Payment details of ' + nameOf(employee)"
              (click)="paymentsOpened.emit(employee)"
            >
              <app-icon [icon]="icons.card" />
            </button>
          }
          @if (isEditable()) {
            <button
              matIconButton
              type="button"
              [attr.aria-label]="'Edit ' + nameOf(employee)"
              (click)="edited.emit(employee)"
            >
              <app-icon [icon]="icons.edit" />
            </button>
          }
          @if (isRemovable) {
            <button
              matIconButton
              type="button"
              [attr.aria-label]="'Remove ' + nameOf(employee)"
              (click)="removed.emit(employee)"
            >
              <app-icon [icon]="icons.remove" />
            </button>
          }
        </ng-container>
      </app-drawer-card>
    }
    @if (employees().length > few) {
      <footer>
        <app-page-links [total]="employees().length" [pageSize]="pageSize" [(page)]="page" />
        <span aria-hidden="true">|</span>
        {{ employees().length }} total users
      </footer>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--vidadi-space-s);
    }

    footer {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--vidadi-space-s);
    }
  `,
})
export class EmployeeCardsComponent {
  private readonly pagerService = inject(PagerService);

  readonly employees = input.required<readonly Minion[]>();
  readonly marks = input.required<Marks>();
  /**
   * Counts only together with `isEditable`: the remove button needs both, so an id in this set
   * gets no button while the list is read-only.
   */
  readonly removable = input.required<ReadonlySet<number>>();
  readonly isEditable = input(false);
  /**
   * Hides the payment button, which doesn't depend on `isEditable`. A read-only list therefore
   * still has card actions, unless this is set.
   */
  readonly isOrganization = input(false);
  readonly page = model.required<number>();
  readonly pressed = output<Minion>();
  readonly edited = output<Minion>();
  readonly removed = output<Minion>();
  readonly paymentsOpened = output<Minion>();

  protected readonly onPage = computed(() =>
    this.pagerService.pageOf(this.employees(), this.page(), PAGE_SIZE),
  );

  /**
   * A template reaches only members of its class, hence these copies. The page links must get the
   * same size as `onPage`, or their page count wouldn't fit the cards.
   */
  protected readonly pageSize = PAGE_SIZE;
  /**
   * Compared with the whole list, not with the page: 11 employees fit on one page of 25 and still
   * get the footer, 10 do not.
   */
  protected readonly few = FEW;
  protected readonly nameOf = contactDisplayName;
  protected readonly icons = { card: faCreditCard, edit: faPencil, remove: faTrashCan };

  protected titleOf(employee: Minion): string {
    // Empty parts are dropped so that no dash is left over: "Ann Lee - 98104", but just "Ann Lee"
    // without a zip.
    return [fullName(employee), employee.zip].filter(Boolean).join(' - ');
  }
}
