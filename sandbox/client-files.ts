import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import type { Exchange } from './exchange.ts';
import { send } from './http.ts';

const contentTypes: Readonly<Record<string, string>> = {
  '.css': 'text/css; charset=utf-8',
  '.csv': 'text/csv; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

const packed = new Set(['.css', '.csv', '.html', '.js', '.json', '.map', '.svg', '.txt', '.webmanifest']);

const packers = {
  br: (body: Buffer) => promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (body: Buffer) => promisify(gzip)(body),
};

/** The build puts a hash of the content into a file's name, so such a file never changes. */
const hashed = /^\/([^/]+-[\w-]{8}\.(js|css)|media\/.+-[\w-]{8}\.\w+)$/;

/** Serves the built client: its files, and its start page for every address that is a page of the client. */
export function clientFiles(folder: string): (exchange: Exchange) => Promise<void> {
  const compressed = new Map<string, Promise<Buffer>>();

  function compress(path: string, body: Buffer, packer: keyof typeof packers): Promise<Buffer> {
    if (!hashed.test(path)) return packers[packer](body);
    const key = `${packer} ${path}`;
    const result = compressed.get(key) ?? packers[packer](body);
    compressed.set(key, result);
    return result;
  }

  const read = (path: string) => readFile(join(folder, path)).catch(() => null);

  return async ({ request, response, url }) => {
    const wanted = normalize(url.pathname);
    const file = extname(wanted) ? await read(wanted) : null;
    // If a picture or a script is missing, the page must not get the start page in its place.
    const isPage = [undefined, 'document', 'iframe'].includes(request.headers['sec-fetch-dest'] as string);
    if (!file && !isPage) return send(response, 404, 'text/plain', `The client has no file ${wanted}`);

    const path = file ? wanted : '/index.html';
    const body = file ?? (await read(path));
    if (!body) return send(response, 503, 'text/plain', `No built client in ${folder}. Run "npm start".`);

    const type = extname(path);
    const accepted = String(request.headers['accept-encoding']);
    const packer = packed.has(type) && (['br', 'gzip'] as const).find((name) => accepted.includes(name));
    send(
      response,
      200,
      contentTypes[type] ?? 'application/octet-stream',
      packer ? await compress(path, body, packer) : body,
      {
        'Cache-Control': hashed.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache',
        Vary: 'Accept-Encoding',
        ...(packer ? { 'Content-Encoding': packer } : {}),
      },
    );
  };
}
