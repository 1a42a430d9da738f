/*
 * Shows the invoices of a period and lets the customer sort, select, save and pay them. The loader
 * owns the list, including the jobs and the amounts entered for them; the sorted list, the
 * invoices to pay and the total are computed from it, so changes must go through the loader. On
 * opening, the result of an earlier payment is looked up before the first load. Paying sends one
 * bill for each invoice and, if the page and the session are still open, loads the list again
 * whether or not it succeeded.
 */
import { DatePipe } from '@angular/common';
import { Component, computed, DestroyRef, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { faFilePdf } from '@fortawesome/free-solid-svg-icons/faFilePdf';
import { faSort } from '@fortawesome/free-solid-svg-icons/faSort';
import type { Invoice } from '../../core/records/invoice';
import type { PaymentMethod } from '../../core/records/payment-method';
import { AuthService } from '../../core/session/auth.service';
import { SETTINGS } from '../../platform/settings';
import type { ErrorRecord } from '../../shared/errors/error-record';
import { ErrorComponent } from '../../shared/errors/error.component';
import { TryAgainComponent } from '../../shared/errors/try-again.component';
import { HideInAppDirective } from '../../shared/links/hide-in-app.directive';
import { VidadiModalService } from '../../shared/modal/vidadi-modal.service';
import { describePage } from '../../shared/page-description';
import { openAddPaymentMethodDialog } from '../../shared/payment/add-payment-method-dialog';
import { PaymentMethodSelectorComponent } from '../../shared/payment/payment-method-selector.component';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { SnackBarService } from '../../shared/snack-bar/snack-bar.service';
import { VidadiSpinnerComponent } from '../../shared/spinners/vidadi-spinner.component';
import { BottomBarDirective } from '../../shared/widgets/bottom-bar.directive';
import { IconComponent } from '../../shared/widgets/icon.component';
import { TakesFocusDirective } from '../../shared/widgets/takes-focus.directive';
import { AccountPageComponent } from '../frame/account-page.component';
import { InvoiceFiles } from './invoice-files';
import { InvoiceJobsComponent } from './invoice-jobs.component';
import {
  isPaid,
  isPayable,
  ListedInvoice,
  paymentsFor,
  SortColumn,
  SortDirection,
  sortInvoices,
  statusOf,
  totalToPay,
} from './invoice-list';
import { COMPONENT, DateRange, InvoiceLoader } from './invoice-loader';
import { InvoicePayments } from './invoice-payments';
import { InvoiceRangeComponent } from './invoice-range.component';

const DEFAULT_DAYS = 95;

/** Lists the invoices of a period, and lets the customer save and pay them. */
@Component({
  selector: 'app-invoices',
  imports: [
    AccountPageComponent,
    BottomBarDirective,
    DatePipe,
    ErrorComponent,
    HideInAppDirective,
    IconComponent,
    InvoiceJobsComponent,
    InvoiceRangeComponent,
    MatButton,
    MatCheckbox,
    MoneyPipe,
    PaymentMethodSelectorComponent,
    TakesFocusDirective,
    TryAgainComponent,
    VidadiSpinnerComponent,
  ],
  providers: [InvoiceFiles, InvoiceLoader],
  templateUrl: './invoices.component.html',
  styleUrl: './invoices.component.scss',
})
export class InvoicesComponent {
  private readonly loader = inject(InvoiceLoader);
  private readonly files = inject(InvoiceFiles);
  private readonly payments = inject(InvoicePayments);
  private readonly authService = inject(AuthService);
  private readonly modal = inject(VidadiModalService);
  private readonly snackBar = inject(SnackBarService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly methodSelector = viewChild(PaymentMethodSelectorComponent);

  protected readonly range = signal<DateRange>(lastDays(DEFAULT_DAYS));
  /**
   * Until a column is pressed this is null, and the invoices keep the order in which the loader
   * has them.
   */
  private readonly order = signal<{ column: SortColumn; direction: SortDirection } | null>(null);
  protected readonly invoices = computed(() => {
    const order = this.order();
    const all = this.loader.invoices();
    return order ? sortInvoices(all, order.column, order.direction) : all;
  });
  /** The ids of the selected invoices, in the order in which they were selected. */
  private readonly selectedIds = signal<readonly number[]>([]);
  protected readonly hasSelection = computed(() => this.selectedIds().length > 0);
  /**
   * Comparing counts is enough as long as each id is selected once and belongs to the list, which
   * is why a reload clears the selection. Without the first condition, an empty list would count
   * as fully selected.
   */
  protected readonly allSelected = computed(
    () => this.hasSelection() && this.selectedIds().length === this.invoices().length,
  );

  protected readonly isPaying = signal(false);
  protected readonly submitted = signal(false);
  protected readonly paymentMethod = signal<PaymentMethod | null | undefined>(null);
  /**
   * Invoices without known jobs add nothing to the total, and applyAllPayments drops them.
   */
  private readonly toPay = computed(() =>
    this.invoices().filter((invoice) => this.isSelected(invoice) && !isPaid(invoice)),
  );
  protected readonly total = computed(() => totalToPay(this.toPay()));

  protected readonly isPaymentSuccessful = signal(false);
  protected readonly error = signal<ErrorRecord | null>(null);
  protected readonly loadFailure = this.loader.failure;
  /**
   * Looking up an earlier payment also sets the submitted flag, so the page is busy then, too.
   */
  protected readonly busy = computed(() => this.loader.busy() || this.submitted());
  protected readonly knowsJobs = this.loader.knowsJobs;
  protected readonly downloading = this.files.busy;
  /** The phone app has no place to save files. */
  protected readonly hasFiles = !inject(SETTINGS).app;

  protected readonly statusOf = statusOf;
  protected readonly isPaid = isPaid;
  protected readonly columns = [
    { name: 'Invoice Date', column: 'date' },
    { name: 'Invoice Total', column: 'amount' },
    { name: 'Balance Due', column: 'balance' },
    { name: 'Status', column: 'status' },
  ] as const;
  protected readonly icons = { pdf: faFilePdf, sort: faSort };

  constructor() {
    describePage('Vidadi - Invoices');
    void this.begin();
  }

  /** Loads the list. In the meantime people can read why a payment was not made. */
  protected async getInvoices(notPaid = ''): Promise<void> {
    // The message is set before the load, and the loader reports its own failures in a separate
    // signal, so neither overwrites the other.
    this.error.set(notPaid ? { message: notPaid } : null);
    this.selectedIds.set([]);
    await this.loader.load(this.range());
  }

  /** Shows the list. A customer who left while a payment was under way first reads what became of it. */
  private async begin(): Promise<void> {
    // This also keeps applyAllPayments from sending anything until the earlier result is known.
    this.submitted.set(true);
    const failure = await this.payments.findLastResult(COMPONENT);
    if (this.destroyRef.destroyed) return;
    this.submitted.set(false);
    // Null means that there was no earlier payment, an empty text that it was made, and any other
    // text why it was not. Only the empty text counts as success, while null and the empty text
    // both load the list without a message.
    this.isPaymentSuccessful.set(failure === '');
    await this.getInvoices(failure ?? '');
  }

  /** Whether something is due that can't be paid now, because the invoice's jobs could not be loaded. */
  protected lacksJobs(invoice: ListedInvoice): boolean {
    // Jobs start out empty, so before they are known every unpaid invoice would seem to lack them.
    // An invoice with a balance of 120 and no jobs gives false during the load and true
    // afterwards.
    return this.knowsJobs() && !isPaid(invoice) && !isPayable(invoice);
  }

  protected isSelected(invoice: ListedInvoice): boolean {
    // While paying, an invoice that can't be paid shows as not selected, but its id stays in the
    // selection. It is selected again once paying ends, unless the list was reloaded.
    const isExcluded = this.isPaying() && this.lacksJobs(invoice);
    return this.selectedIds().includes(invoice.id) && !isExcluded;
  }

  protected selectInvoice({ id }: Invoice, isSelected: boolean): void {
    this.selectedIds.update((ids) => (isSelected ? [...ids, id] : ids.filter((one) => one !== id)));
  }

  protected selectAllInvoices(isSelected: boolean): void {
    this.selectedIds.set(isSelected ? this.invoices().map(({ id }) => id) : []);
  }

  /** Each press reverses the direction, whichever column is pressed. */
  protected sortColumns(column: SortColumn): void {
    // The first press sorts in descending order, the second in ascending order, even if it is on
    // another column.
    this.order.update((order) => ({ column, direction: order?.direction === 'desc' ? 'asc' : 'desc' }));
  }

  protected sortedBy(column: SortColumn): 'ascending' | 'descending' | null {
    const order = this.order();
    if (order?.column !== column) return null;
    return order.direction === 'asc' ? 'ascending' : 'descending';
  }

  protected changeJobs({ id }: Invoice, jobs: ListedInvoice['jobs']): void {
    // The total follows at once, since it is computed from the loader's list.
    this.loader.change(id, { jobs });
  }

  protected async previewInvoice(invoice: Invoice): Promise<void> {
    this.error.set(null);
    if (await this.files.preview(invoice)) return;
    this.error.set({
      message: 'Uh oh! We had trouble opening the preview of your invoice. Please try again.',
    });
  }

  protected async downloadInvoices(): Promise<void> {
    this.error.set(null);
    // The files are saved in the order of selection, not of the list. An id that is no longer
    // listed is left out.
    const chosen = this.selectedIds().flatMap((id) => this.invoices().find((each) => each.id === id) ?? []);
    const saved = await Promise.all(chosen.map((invoice) => this.files.save(invoice)));
    // One message stands for all failed files, however many there are.
    if (saved.includes(false))
      this.error.set({ message: 'Uh oh! We had trouble fetching your invoice. Please try again.' });
  }

  protected pay(): void {
    this.isPaymentSuccessful.set(false);
    this.isPaying.set(true);
  }

  protected async addPayment(): Promise<void> {
    const card = await openAddPaymentMethodDialog(this.modal);
    // Closing the dialog without a card keeps the method chosen before. The selector loads its
    // methods again in either case, if it is on the page.
    if (card) this.paymentMethod.set(card);
    await this.methodSelector()?.getPaymentMethods();
  }

  protected async applyAllPayments(): Promise<void> {
    const method = this.paymentMethod();
    // A second press while a payment is under way ends here. Nothing is awaited between this check
    // and setting the flag, so two presses can't both get through.
    if (!method || this.submitted()) return;
    this.error.set(null);
    // For a job with 80 due, an entered 100 becomes a payment of 80, and an entered 0 becomes
    // none. An invoice left without payments gets no bill.
    const bills = this.toPay()
      .map((invoice) => ({ invoice, payments: paymentsFor(invoice, method.id) }))
      .filter(({ payments }) => payments.length > 0);
    if (bills.length === 0)
      return this.error.set({ message: 'No payments were inputted.  Please try again.' });

    this.submitted.set(true);
    // The page gets shorter while the payment is under way.
    scrollTo(0, 0);
    // The watch has to start before the wait, to notice a session that ends meanwhile. The result
    // is then shown nowhere, not even in the snack bar.
    const stillOpen = this.authService.watchSession();
    const failure = await this.payments.apply(bills, COMPONENT);
    if (!stillOpen()) return;
    // When the customer has gone to another page, a failure appears in the snack bar, and a
    // success stays silent.
    if (this.destroyRef.destroyed) return void (failure && this.snackBar.show(failure, 10));
    this.submitted.set(false);
    this.isPaying.set(false);
    this.isPaymentSuccessful.set(!failure);
    scrollTo(0, 0);
    // The list is loaded after a failure too, because some of the bills may have been paid. The
    // reason stays visible meanwhile.
    await this.getInvoices(failure);
  }
}

function lastDays(count: number): DateRange {
  const end = new Date();
  // A day below 1 rolls back into earlier months: 10 April less 95 days is day -85 of April, which
  // is 5 January in a year without a leap day. The start is at midnight, the end at the current
  // time.
  return { start: new Date(end.getFullYear(), end.getMonth(), end.getDate() - count), end };
}
