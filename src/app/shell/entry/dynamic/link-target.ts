/** Where a link of ours leads, in the backend's form: the path or name of a page, and its parameters. */
export interface LinkTarget {
  readonly destination: string;
  readonly params: Readonly<Partial<Record<string, string>>>;
}

/** Reads the target. Its own parameters count for more than `value`, which the customer has chosen in the e-mail. */
export function readTarget(target: string, value: string | null): LinkTarget {
  const [destination = '', query = ''] = target.split('?');
  const pairs = query.split('&').map((pair) => pair.split('='));
  const params = Object.fromEntries(pairs.filter(({ length }) => length === 2)) as LinkTarget['params'];
  return { destination, params: { ...(value && { value }), ...params } };
}

/** Old names that the backend still uses for some pages. */
const namedPages: Readonly<Partial<Record<string, string>>> = {
  'app.appointments': '/appointments',
  'app.mechanicprofile': '/appointments/:jobId/mechanic',
  'app.activeappointment': '/appointments/:jobId?jobId=:jobId&active=true',
  'app.appointmentdetails': '/appointments/:jobId',
  'app.ratemechanic': '/appointments/:jobId/mechanic/rate',
  'app.changeappointment': '/appointments/:jobId/change',
  'app.servicehistory': '/history/:jobId',
  'app.book': '/book',
  'app.quotes': '/quotes/:jobRequestId',
};

export function addressOfNamedPage({ destination, params }: LinkTarget): string {
  const { jobId = '', jobRequestId = '' } = params;
  const page = namedPages[destination] ?? '/';
  if (page.includes(':jobId') && !jobId) return '/appointments';
  return page
    .replaceAll(':jobId', encodeURIComponent(jobId))
    .replace('/:jobRequestId', jobRequestId && `/${encodeURIComponent(jobRequestId)}`);
}
