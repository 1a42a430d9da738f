/*
 * Lists the jobs of one invoice with an amount field for each, and totals what is about to be
 * paid. The component keeps no amounts itself: an edit leaves through jobsChange as a new list,
 * and the table and total change once the host passes in an invoice with that list.
 */
import { Component, computed, input, output } from '@angular/core';
import { MoneyPipe } from '../../shared/pipes/money.pipe';
import { AmountToPayComponent } from './amount-to-pay.component';
import { ListedInvoice, PayableJob, totalToPay } from './invoice-list';

/** Shows the jobs of an invoice, and how much of each the customer is about to pay. */
@Component({
  selector: 'app-invoice-jobs',
  imports: [AmountToPayComponent, MoneyPipe],
  template: `
    <table>
      <thead>
        <tr>
          <th>Job #</th>
          <th class="hide-extra-small">Vehicle</th>
          <th class="hide-extra-small">License/VIN</th>
          <th class="hide-extra-small">Label</th>
          <th>Balance</th>
          <th>Pay</th>
        </tr>
      </thead>
      <tbody>
        @for (job of invoice().jobs; track job.jobId) {
          <tr>
            <td>{{ job.jobId }}</td>
            <td class="hide-extra-small">{{ job.vehicleDescription }}</td>
            <td class="hide-extra-small">{{ job.vehicleVin || job.vehicleLicense || 'N/A' }}</td>
            <td class="hide-extra-small">{{ job.vehicleLabel }}</td>
            <td>{{ job.balance | money }}</td>
            <td>
              <app-amount-to-pay
                [label]="'Pay for job ' + job.jobId"
                [balance]="job.balance"
                [amount]="job.amountToPay"
                (amountChange)="change(job, $event)"
              />
            </td>
          </tr>
        }
      </tbody>
    </table>
    <p>
      Total to pay for invoice: <strong>{{ total() | money }}</strong>
    </p>
  `,
  styleUrl: './invoice-jobs.component.scss',
})
export class InvoiceJobsComponent {
  readonly invoice = input.required<ListedInvoice>();
  readonly jobsChange = output<readonly PayableJob[]>();

  protected readonly total = computed(() => totalToPay([this.invoice()]));

  protected change(job: PayableJob, amountToPay: number): void {
    const { jobs } = this.invoice();
    // The job is found by identity, so it must be an object from the current invoice; a copy would
    // match nothing. With jobs 1 and 2, entering 5 for job 2 emits job 1 as the same object and a
    // copy of job 2 with amountToPay 5. The input is not modified.
    this.jobsChange.emit(jobs.map((each) => (each === job ? { ...job, amountToPay } : each)));
  }
}
