/*
 * Tests the price breakdown by playing the backend: the tests reply to its requests in the order
 * in which it sends them, then check the page, the request bodies and the emitted events. show
 * creates the component, answer replies to one request, and renew replies to the check that
 * precedes an approval. An answer that is left out or out of order makes a test wait until it
 * fails, so the sequence of calls is itself part of what is tested.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Job, JobRequest } from '../../core/records/job';
import type { Quote } from '../../core/records/quote';
import { UserService } from '../../core/user/user.service';
import { UtilitiesService } from '../../core/utilities/utilities.service';
import { PriceBreakdownComponent } from './price-breakdown.component';

const quote: Quote = {
  responseCode: 100,
  details: { jobId: 7, transactions: [{ txnId: 1, txnTotal: '127.10' }] },
};
/**
 * Just the fields that these tests need, hence the casts. The request has neither jobRequestId nor
 * jobId, which is how priceSubject tells it from a job.
 */
const job = { id: 7, jobRequestId: 70, status: 3 } as Job;
const request = { id: 71, status: 2 } as JobRequest;

describe('PriceBreakdownComponent', () => {
  // jsdom has no modal dialogs.
  beforeEach(() => Object.assign(HTMLDialogElement.prototype, { showModal: vi.fn() }));

  // Compares only the end of the address, so the tests don't depend on where the backend is.
  const to = (path: string) => (sent: { url: string }) => sent.url.endsWith(path);

  /** Replies to the one request to a backend path. Returns the request's body. */
  async function answer(path: string, reply: object | string): Promise<unknown> {
    const backend = TestBed.inject(HttpTestingController);
    // expectOne throws while the request has not been sent, so waitFor tries again. It also throws
    // if two requests match, which reveals a request that was sent twice.
    const call = await vi.waitFor(() => backend.expectOne(to(path)));
    // Text stands for a file, and a request for a file expects a Blob.
    call.flush(typeof reply === 'string' ? new Blob([reply]) : reply);
    return call.request.body;
  }

  /** Sends the record as it is now, and its price if the dialog has asked for it before. */
  async function renew(record: object, price?: Quote): Promise<void> {
    // Goes by identity: a copy of the request would be answered as a job.
    if (record === request) await answer('/job/getjobrequest', { responseCode: 100, jobRequest: record });
    else await answer('/job/findjobs', { responseCode: 100, jobs: [record] });
    if (price) await answer('/transaction/getquote', price);
  }

  async function show(inputs: Partial<Record<'quote' | 'job' | 'jobRequest', object>> = {}) {
    // The user has no masterUserId, since needsApproval would otherwise hide the approval. The
    // name reappears in the body of the approval.
    TestBed.inject(UserService).updateUserData({ id: 1, firstName: 'Casey', lastName: 'Lane' });
    const fixture = TestBed.createComponent(PriceBreakdownComponent);
    // The inputs are set before change detection starts, so the first load already sees them.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    fixture.autoDetectChanges();
    const page = fixture.nativeElement as HTMLElement;
    // Looks for the button at each call, since it appears only once the price is there.
    const approve = () =>
      Array.from(page.querySelectorAll('button')).find(
        ({ textContent }) => textContent?.trim() === 'Approve',
      );
    const approved = vi.fn();
    fixture.componentInstance.approved.subscribe(approved);
    return { breakdown: fixture.componentInstance, page, approve, approved };
  }

  // The columns are the title, the record, the body that asks for the price, the request id for
  // the history, the path of the approval and the rest of its body.
  it.each([
    ['a job', job, { jobId: 7 }, 70, '/job/approveprice', { jobId: 7 }],
    [
      'a request among the jobs',
      request,
      { jobRequestId: 71 },
      71,
      '/job/updatejobrequest',
      { jobRequest: { id: 71, status: 1 } },
    ],
  ])('lets the customer approve %s once', async (_, record, asked, jobRequestId, path, body) => {
    const { page, approve, approved, breakdown } = await show({ job: record });
    expect(await answer('/transaction/getquote', quote)).toEqual(asked);
    // The first price of the history counts as the last one approved, so the page must show 99.00
    // and not 50.00.
    const history = { responseCode: 100, prices: [{ total: '99.00' }, { total: '50.00' }] };
    expect(await answer('/job/getpricehistory', history)).toEqual({ jobRequestId });
    await vi.waitFor(() => expect(page.textContent).toContain('Last approved total: $99.00'));
    expect(page.textContent).toContain('New total: $127.10');

    // The second click comes while the first is still being handled and must have no effect. A
    // second approval would make expectOne fail.
    approve()?.click();
    approve()?.click();
    await renew(record, quote);
    expect(approved).not.toHaveBeenCalled();
    expect(await answer(path, { responseCode: 100 })).toEqual({
      approval: { type: 1, name: 'Casey Lane' },
      ...body,
    });
    await vi.waitFor(() => expect(approved).toHaveBeenCalledOnce());
    expect(breakdown.isApproved()).toBe(true);
    // The status 1 belongs in the body that is sent, not in the record that the host has passed
    // in.
    expect(record.status).not.toBe(1);
  });

  it('shows a price that has been raised in the meantime, and lets the customer decide again', async () => {
    const { page, approve, approved } = await show({ job });
    await answer('/transaction/getquote', quote);
    // A history without success must not keep the customer from approving.
    await answer('/job/getpricehistory', { responseCode: 202 });
    await vi.waitFor(() => expect(approve()).toBeDefined());
    approve()?.click();
    const raised = { ...quote, details: { jobId: 7, transactions: [{ txnId: 1, txnTotal: '227.10' }] } };
    // The check before the approval finds 227.10 instead of 127.10, so no approval is sent. The
    // component then asks for the price once more to show it, hence the second answer with the
    // same quote.
    await renew(job, raised);
    await answer('/transaction/getquote', raised);
    await vi.waitFor(() => expect(page.textContent).toContain('New total: $227.10'));
    expect(page.textContent).toContain('This appointment has changed since you opened this page.');

    // Now the price shown and the price found agree, and the approval goes out.
    approve()?.click();
    await renew(job, raised);
    await answer('/job/approveprice', { responseCode: 100 });
    await vi.waitFor(() => expect(approved).toHaveBeenCalledOnce());
  });

  it('shows an error if the backend refuses the approval', async () => {
    // The job brings its own quote, so the component doesn't ask for one. That is also why renew
    // gets no price below.
    const { page, approve, approved, breakdown } = await show({ job: { ...job, quote } });
    await answer('/job/getpricehistory', { responseCode: 202 });
    await vi.waitFor(() => expect(approve()).toBeDefined());
    approve()?.click();
    await renew(job);
    await answer('/job/approveprice', { responseCode: 202 });
    await vi.waitFor(() => expect(page.textContent).toContain('Something went wrong. Please try again.'));
    // The error takes the place of the price.
    expect(page.textContent).not.toContain('127.10');
    expect(breakdown.isApproved()).toBe(false);
    expect(approved).not.toHaveBeenCalled();
  });

  // The columns are the title, the content of the file, the names of the saved files, how often
  // closed is emitted and the expected message.
  it.each([
    ['saves the receipt of a finished job', '%PDF-1.4', ['vidadi_receipt_7.pdf'], 1, ''],
    ["doesn't save a refusal as a receipt", '{"responseCode":202}', [], 0, 'Something went sideways.'],
  ])('%s', async (_, file, saved, closes, message) => {
    // jsdom can't make object URLs or download files. The stubs stand in for both, and the
    // replaced click notes the file name instead.
    vi.stubGlobal('URL', Object.assign(URL, { createObjectURL: () => 'blob:', revokeObjectURL: vi.fn() }));
    const names: string[] = [];
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
      names.push(this.download);
    });
    const { breakdown, page } = await show({ job: { ...job, status: 6 } });
    const closed = vi.fn();
    breakdown.closed.subscribe(closed);
    expect(await answer('/transaction/getquote', file)).toEqual({ jobId: 7, retrievePDF: true });
    await vi.waitFor(() => expect(closed).toHaveBeenCalledTimes(closes));
    await vi.waitFor(() => expect(page.textContent).toContain(message));
    expect(names).toEqual(saved);
  });

  it('uses the quote that is stored on the device only once, and for no other job', async () => {
    const storage = TestBed.inject(UtilitiesService);
    storage.setRecord('quote', quote);
    // A given job must leave the stored quote alone, so the backend is asked although a quote is
    // stored.
    await show({ job });
    await answer('/transaction/getquote', {});
    // Without inputs the stored quote is used and removed. The next component finds none and has
    // to ask, with an empty body.
    await show();
    await vi.waitFor(() => expect(storage.getLocal('quote')).toBeNull());
    const { page } = await show();
    expect(await answer('/transaction/getquote', { responseCode: 202 })).toEqual({});
    await vi.waitFor(() => expect(page.textContent).toContain('Uh oh!'));
    // Lets pending work finish before the test ends.
    await TestBed.inject(ApplicationRef).whenStable();
  });
});
