import type { Job, JobRequest } from '../../src/app/core/records/job.ts';
import type { Exchange } from '../exchange.ts';
import { readBody, sendJson } from '../http.ts';
import type { Table } from '../table.ts';
import { now } from './dates.ts';
import { discountsOf } from './discounts.ts';
import type { Saved } from './quotes.ts';
import { totalsOf } from './quotes.ts';

/**
 * Changes an appointment or a request for one as our staff would, while somebody has it on a page: `POST
 * /sandbox/staff/jobs/302` with the changed fields. Surcharges raise the price.
 */
export async function answerStaff({ request, response, url, world }: Exchange): Promise<void> {
  const [, , , name, id] = url.pathname.split('/');
  const { jobs, jobRequests } = world.records;
  const table = (name === 'jobs' ? jobs : jobRequests) as Table<Job | JobRequest>;
  const fields = JSON.parse((await readBody(request)).toString()) as Partial<Job> & Saved;
  const record = table.change(Number(id), { ...fields, updateDate: now() });
  if (!record) return sendJson(response, 404, {});
  const call = { world, records: world.records };
  const discounts = discountsOf('jobRequestId' in record ? record.jobRequestId : record.id, call);
  const totals = fields.surcharges && totalsOf(record, discounts, call);
  sendJson(response, 200, table.change(record.id, totals ?? {}));
}
