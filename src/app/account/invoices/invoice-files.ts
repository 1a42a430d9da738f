import { computed, inject, Injectable, signal } from '@angular/core';
import { RESPONSE_CODE } from '../../core/constants/response-code';
import { USER_EVENT_TYPE } from '../../core/constants/user-event-type';
import type { Invoice } from '../../core/records/invoice';
import { answerOf } from '../../core/requests/reply-of';
import { EventTrackingService } from '../../core/tracking/event-tracking.service';
import { UserService } from '../../core/user/user.service';
import { saveFile, showFile } from '../../core/utilities/pdf';
import { COMPONENT } from './invoice-loader';

/** Saves and shows the PDF files of invoices. Each operation returns whether there was a file. */
@Injectable()
export class InvoiceFiles {
  private readonly userService = inject(UserService);
  private readonly eventTrackingService = inject(EventTrackingService);

  private readonly underWay = signal(0);
  readonly busy = computed(() => this.underWay() > 0);

  async save(invoice: Invoice): Promise<boolean> {
    const file = await this.load(invoice);
    if (file) saveFile(file, this.nameOf(invoice));
    return file !== null;
  }

  /** Shows the file in a new window, or saves it if the browser refuses to open one. */
  async preview(invoice: Invoice): Promise<boolean> {
    // The window has to open during the press itself: browsers block it later.
    const preview = open('', '_blank');
    const file = await this.load(invoice);
    if (!file) preview?.close();
    else if (preview) showFile(file, preview);
    else saveFile(file, this.nameOf(invoice));
    return file !== null;
  }

  private async load({ id: invoiceId }: Invoice): Promise<Blob | null> {
    const body = { invoiceId };
    this.underWay.update((count) => count + 1);
    const file = await answerOf(this.userService.getInvoice(body));
    this.underWay.update((count) => count - 1);
    if (file)
      this.eventTrackingService.trackSuccessEvent(
        COMPONENT,
        'success',
        this.userService.getInvoice,
        body,
        RESPONSE_CODE.SUCCESS,
      );
    else
      this.eventTrackingService.trackErrorEvent(
        COMPONENT,
        'error',
        { ...this.userService.getInvoice, eventType: USER_EVENT_TYPE.PAGE_LOAD },
        body,
      );
    return file;
  }

  private nameOf({ date }: Invoice): string {
    return `${date.slice(0, 10)}-${this.userService.user().id}.pdf`;
  }
}
