import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { JobService } from './job.service';

describe('JobService', () => {
  it('names each service once that needs no approval', async () => {
    const reply = firstValueFrom(TestBed.inject(JobService).getApprovalCriteria(1));
    const names = ['5 Brakes', '5 Brake job', '0 Brakes', '0 Tires', '6 Tires'];
    const catalogEntryRecordList = names.map((text) => ({
      productId: parseInt(text),
      name: text.slice(2),
    }));
    const backend = TestBed.inject(HttpTestingController);
    backend
      .expectOne(({ url }) => url.endsWith('/job/getapprovalcriteria'))
      .flush({ responseCode: 100, catalogEntryRecordList });
    const kept = (await reply).catalogEntryRecordList.map(({ productId, name }) => `${productId} ${name}`);
    expect(kept).toEqual(['5 Brakes', '0 Tires', '6 Tires']);
  });
});
