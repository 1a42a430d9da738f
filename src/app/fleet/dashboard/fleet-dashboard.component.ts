import { Component, DestroyRef, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter, fromEvent } from 'rxjs';
import { UserService } from '../../core/user/user.service';
import { consoleLog } from '../../platform/log';
import { describePage } from '../../shared/page-description';
import { FullPageSpinnerComponent } from '../../shared/spinners/full-page-spinner.component';
import { BulkJobRequestService } from '../bulk-job-request.service';
import { readDashboardMessage } from './dashboard-message';

/** How long the dashboard may take to say that it is ready, in milliseconds. */
const LONGEST_SILENCE = 15_000;

/** Shows the fleet dashboard, an application of its own, and does what its messages ask for. */
@Component({
  selector: 'app-fleet-dashboard',
  imports: [FullPageSpinnerComponent],
  template: `
    @if (busy()) {
      <app-full-page-spinner>Loading...</app-full-page-spinner>
    }
    <h1 class="visually-hidden">Dashboard</h1>
    <div id="fleet3-dashboard-wrapper" [style.height]="wrapperHeight()">
      <iframe
        #frame
        id="fleet3-dashboard-iframe"
        title="Fleet dashboard"
        src="/fleet3/index.html#/dashboard"
        (load)="loadEvent()"
      ></iframe>
    </div>
  `,
  styleUrl: './fleet-dashboard.component.scss',
})
export class FleetDashboardComponent {
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  private readonly bulkJobRequestService = inject(BulkJobRequestService);
  private readonly frame = viewChild.required<ElementRef<HTMLIFrameElement>>('frame');

  protected readonly busy = signal(true);
  protected readonly wrapperHeight = signal('calc(100vh + 0px)');
  /** The spinner covers everything, so it must end even if the dashboard never reports that it is ready. */
  private readonly silence = setTimeout(() => this.busy.set(false), LONGEST_SILENCE);

  constructor() {
    describePage('Vidadi - Dashboard');
    // The first messages may arrive before the frame has loaded.
    fromEvent<MessageEvent<unknown>>(window, 'message')
      .pipe(
        filter(({ origin }) => origin === location.origin),
        takeUntilDestroyed(),
      )
      .subscribe(({ data }) => this.messageProcessor(data));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.silence));
  }

  protected loadEvent(): void {
    const { id, contentDocument } = this.frame().nativeElement;
    // If the dashboard is missing, the web host answers with the client's own start page.
    if (contentDocument?.querySelector('app-root'))
      return void this.router.navigateByUrl('/fleet/vehicles', { replaceUrl: true });
    // If the connection is lost, the frame shows an error page of the browser, which can't be accessed.
    if (contentDocument && window.initIFrame) this.wrapperHeight.set(window.initIFrame(id));
  }

  private messageProcessor(data: unknown): void {
    const message = readDashboardMessage(data);
    switch (message?.wants) {
      case 'page':
        if (message.vehicleIds) this.bulkJobRequestService.setVehicleId(message.vehicleIds);
        window.scrollTo(0, 0);
        return void this.router.navigateByUrl(message.path);
      case 'appointments':
        return void this.router.navigateByUrl('/fleet/appointments');
      case 'avatar':
        return this.userService.updateUserData({ avatarUrl: message.avatarUrl });
      case 'spinner':
        clearTimeout(this.silence);
        return this.busy.set(message.isOn);
      case 'scrolling':
        window.scrollIFrameParent = message.isOn;
        return;
      case 'nonsense':
        return consoleLog(message.reason);
    }
  }
}
