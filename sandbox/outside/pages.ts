import type { Exchange } from '../exchange.ts';
import { send } from '../http.ts';
import { links } from '../links.ts';

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function sendPage({ response }: Exchange, title: string, text: string): void {
  const html = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>${escaped(title)}</title>
    <style>
      body { font: 1.1rem/1.6 system-ui; max-width: 40rem; margin: 4rem auto; padding: 0 1rem; }
    </style>
  </head>
  <body>
    <main>
      <h1>${escaped(title)}</h1>
      <p>${escaped(text)}</p>
    </main>
  </body>
</html>`;
  send(response, 200, 'text/html; charset=utf-8', html);
}

/** Stands for a page of the public web site, or for somebody else's site that the client links to. */
export function answerSite(exchange: Exchange): void {
  const page = decodeURIComponent(exchange.url.pathname.replace('/sandbox/site', '')) || '/';
  sendPage(exchange, `Public page ${page}`, 'This page lies outside the client. The sandbox only names it.');
}

export function answerDashboard(exchange: Exchange): void {
  sendPage(
    exchange,
    'Fleet dashboard',
    'The dashboard is an application of its own. The sandbox only names it.',
  );
}

export function followLink({ response, url }: Exchange): void {
  const path = links[url.pathname.split('/').at(-1) ?? ''];
  if (!path) return send(response, 404, 'text/plain', `Links: ${Object.keys(links).join(', ')}`);
  response.writeHead(302, { Location: path(), 'Cache-Control': 'no-store' }).end();
}
