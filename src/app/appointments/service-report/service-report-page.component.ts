import { Component, input, OnDestroy, OnInit } from '@angular/core';
import { leaveWithUser } from '../../core/session/leave-with-user';
import { hideHeaderFooterForPrint, showHeaderFooterPostPrint } from '../../core/utilities/page';
import { ServiceReportComponent } from './service-report.component';

/** Shows the service report on a page of its own, with or without the header and footer that all pages have. */
@Component({
  selector: 'app-service-report-page',
  imports: [ServiceReportComponent],
  template: `
    <app-service-report class="page" [jobId]="jobId()" [printPage]="printPage()">
      <h1>Service Report</h1>
    </app-service-report>
  `,
  styles: `
    @use 'widths';

    .page {
      --vidadi-report-host-top: var(--vidadi-page-top);
      padding-inline: widths.edge(800px);
    }
  `,
})
export class ServiceReportPageComponent implements OnInit, OnDestroy {
  readonly jobId = input.required({ transform: toNumber });
  readonly printPage = input.required<boolean>();

  constructor() {
    leaveWithUser();
  }

  ngOnInit(): void {
    if (this.printPage()) hideHeaderFooterForPrint();
  }

  ngOnDestroy(): void {
    if (this.printPage()) showHeaderFooterPostPrint();
  }
}

/**
 * Returns the number in the address, or null. Without a number the request is sent all the same, and the backend's
 * message is shown.
 */
function toNumber(parameter: string): number | null {
  return Number.parseInt(parameter, 10) || null;
}
