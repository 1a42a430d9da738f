/*
 * Checks what `JobService` does to replies after they arrive: amounts in quotes become numbers,
 * and repeated services are dropped from the approval lists. A testing backend supplies the
 * replies, and `firstValueFrom` subscribes at once, so the request is already waiting when
 * `expectOne` looks for it.
 */
import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { JobService } from './job.service';

describe('JobService', () => {
  it.each(['getPrice', 'unauthenticatedEstimate'] as const)(
    '%s reads amounts that are texts',
    async (ask) => {
      const reply = firstValueFrom(TestBed.inject(JobService)[ask]({}));
      // Amounts in here have to stay texts, unlike those in `servicePrices`.
      const details = { transactions: [{ txnTotal: '1,250.50', tax: '50.50' }] };
      const backend = TestBed.inject(HttpTestingController);
      backend
        .expectOne(({ url }) => /get(simple)?price$/.test(url))
        .flush({
          responseCode: 100,
          total: '1,250.50',
          tax: '',
          servicePrices: [{ serviceCode: 5, total: '1,200.00', parts: [{ price: '80' }] }],
          details,
        });
      expect(await reply).toEqual({
        responseCode: 100,
        total: 1250.5,
        tax: '',
        servicePrices: [{ serviceCode: 5, total: 1200, parts: [{ price: 80 }] }],
        details,
      });
    },
  );

  it('lists each service that can be exempt from approvals once', async () => {
    const reply = firstValueFrom(TestBed.inject(JobService).getApprovalCriteria(1));
    // The second repeats product 5. The third has no product, and its name is taken. '0 Tires'
    // comes before any other Tires, and '6 Tires' is compared by its product alone, so both stay.
    const names = ['5 Brakes', '5 Brake job', '0 Brakes', '0 Tires', '6 Tires'];
    const catalogEntryRecordList = names.map((text) => ({
      productId: parseInt(text),
      name: text.slice(2),
    }));
    const backend = TestBed.inject(HttpTestingController);
    backend
      .expectOne(({ url }) => url.endsWith('/job/getapprovalcriteria'))
      .flush({ responseCode: 100, catalogEntryRecordList });
    const listed = (await reply).catalogEntryRecordList.map(({ productId, name }) => `${productId} ${name}`);
    expect(listed).toEqual(['5 Brakes', '0 Tires', '6 Tires']);
  });
});
