import { Component, input, OnDestroy, OnInit } from '@angular/core';
import { leaveWithUser } from '../../core/session/leave-with-user';
import { hideHeaderFooterForPrint, showHeaderFooterPostPrint } from '../../core/utilities/page';
import { ServiceReportComponent } from './service-report.component';

/** The service report at an address of its own, with or without the frame around every page. */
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

/** An address without a number is still sent to the backend, which answers it with a message. */
function toNumber(parameter: string): number | null {
  return Number.parseInt(parameter, 10) || null;
}
