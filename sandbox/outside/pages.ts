import type { Exchange } from '../exchange.ts';
import { send } from '../http.ts';
import { links } from '../links.ts';

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function sendPage({ response }: Exchange, title: string, text: string, more = ''): void {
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
    <div>
      <h1>${escaped(title)}</h1>
      <p>${escaped(text)}</p>
      ${more}
    </div>
  </body>
</html>`;
  send(response, 200, 'text/html; charset=utf-8', html);
}

/** Stands for a page of the public web site, or for somebody else's site that the client links to. */
export function answerSite(exchange: Exchange): void {
  const page = decodeURIComponent(exchange.url.pathname.replace('/sandbox/site', '')) || '/';
  sendPage(exchange, `Public page ${page}`, 'This page lies outside the client. The sandbox only names it.');
}

/** What the fleet dashboard may ask of the page around it, by the button that does it here. */
const wishes = {
  'Quotes to schedule': '/fleet/quotes/schedule',
  'Quotes for two vans': '/fleet/vehicles?vehicleIds=11,12',
  'Change the picture': '?avatarUrl=/favicon.svg',
  'Show the spinner for a second': '?spinner=true',
  'Keep gestures to itself': '?scrollParent=false',
  'Start anew': '?refreshPage=true',
};

/** Stands for the dashboard of fleets, which is an application of its own. */
export function answerDashboard(exchange: Exchange): void {
  const buttons = Object.entries(wishes).map(([name, wish]) => `<button value="${wish}">${name}</button>`);
  const script = `
    const tell = (wish) => parent.postMessage('webapp3__' + wish, location.origin);
    document.onclick = ({ target }) => {
      if (target.value) tell(target.value);
      if (target.value === '?spinner=true') setTimeout(tell, 1000, '?spinner=false');
    };
    tell('?spinner=false');`;
  sendPage(
    exchange,
    'Fleet dashboard',
    'The dashboard is an application of its own. The sandbox only has its messages.',
    `<p>${buttons.join(' ')}</p><script>${script}</script>`,
  );
}

export function followLink({ response, url }: Exchange): void {
  const path = links[url.pathname.split('/').at(-1) ?? ''];
  if (!path) return send(response, 404, 'text/plain', `Links: ${Object.keys(links).join(', ')}`);
  response.writeHead(302, { Location: path(), 'Cache-Control': 'no-store' }).end();
}
