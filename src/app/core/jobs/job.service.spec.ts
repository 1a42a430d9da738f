import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { JobService } from './job.service';

describe('JobService', () => {
  it('lists each service that can be exempt from approvals once', async () => {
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
    const listed = (await reply).catalogEntryRecordList.map(({ productId, name }) => `${productId} ${name}`);
    expect(listed).toEqual(['5 Brakes', '0 Tires', '6 Tires']);
  });
});
