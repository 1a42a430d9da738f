import { Component, input, OnDestroy, OnInit } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { FaIconComponent } from '@fortawesome/angular-fontawesome';
import { faClipboardList, faPrint } from '@fortawesome/free-solid-svg-icons';
import { hideHeaderFooterForPrint, showHeaderFooterPostPrint } from '../../core/utilities/page';
import { ServiceReportComponent } from './service-report.component';

/** The service report at an address of its own, with or without the frame around every page. */
@Component({
  selector: 'app-service-report-page',
  imports: [FaIconComponent, MatButton, ServiceReportComponent],
  template: `
    <section class="page">
      <header class="hide-on-print">
        <fa-icon [icon]="icons.report" />
        <h1>Service Report</h1>
        @if (!report.busy()) {
          <button matButton="outlined" type="button" (click)="report.print()">
            <fa-icon [icon]="icons.print" />
            Print
          </button>
        }
      </header>
      <app-service-report #report [jobId]="jobId()" [printPage]="printPage()" />
    </section>
  `,
  styleUrl: './service-report-page.component.scss',
})
export class ServiceReportPageComponent implements OnInit, OnDestroy {
  readonly jobId = input.required({ transform: toNumber });
  readonly printPage = input.required<boolean>();

  protected readonly icons = { print: faPrint, report: faClipboardList };

  ngOnInit(): void {
    if (this.printPage()) hideHeaderFooterForPrint();
  }

  ngOnDestroy(): void {
    if (this.printPage()) showHeaderFooterPostPrint();
  }
}

/** The backend has its own answer to an address without a number. */
function toNumber(parameter: string): number | null {
  return Number.parseInt(parameter, 10) || null;
}
