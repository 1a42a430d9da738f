/*
 * Plays a photo store: a PUT keeps the body under its path in the world's photos, and other
 * methods read it back. Both need a signed request, and errors come as XML with a code.
 */
import type { Exchange } from '../exchange.ts';
import { readBody, send } from '../http.ts';
import { samplePhoto } from './sample-photos.ts';

const refuse = ({ response }: Exchange, status: number, code: string) =>
  send(response, status, 'application/xml', `<Error><Code>${code}</Code></Error>`);

function isSigned({ request, url }: Exchange): boolean {
  if (request.headers.authorization?.startsWith('AWS4-HMAC-SHA256 ')) return true;
  const signed = url.searchParams.get('X-Amz-Signature');
  const [, date = '', time = ''] = /^(\d{8})T(\d{6})Z$/.exec(url.searchParams.get('X-Amz-Date') ?? '') ?? [];
  const start = Date.parse(
    `${date.replace(/(....)(..)(..)/, '$1-$2-$3')}T${time.replace(/(..)(..)(..)/, '$1:$2:$3')}Z`,
  );
  // Expiry is in seconds and the clock in milliseconds, hence the factor 1000. A missing or
  // malformed date makes start NaN, so the comparison is false and the link is refused.
  return !!signed && Date.now() < start + Number(url.searchParams.get('X-Amz-Expires') ?? 86400) * 1000;
}

/** Stores uploaded photos, and shows them to whoever has a signed link that has not expired. */
export async function answerPhotos(exchange: Exchange): Promise<void> {
  const { request, response, url, world } = exchange;
  if (!isSigned(exchange)) return refuse(exchange, 403, 'AccessDenied');
  if (request.method === 'PUT') {
    world.photos.set(url.pathname, await readBody(request));
    return send(response, 200, 'text/plain', '');
  }
  // Strips folders and the ending, so "/photos/sample-tire.jpeg" asks for "sample-tire".
  const sample = samplePhoto(url.pathname.replace(/^.*\/|\.jpeg$/g, ''));
  if (sample) return send(response, 200, 'image/svg+xml', sample);
  const photo = world.photos.get(url.pathname);
  if (!photo) return refuse(exchange, 404, 'NoSuchKey');
  send(response, 200, 'image/jpeg', photo);
}
