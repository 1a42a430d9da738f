/*
 * Answers with small HTML pages for what lies around the client, and redirects the short names of
 * links. The dashboard page works inside a frame: its buttons carry messages, and its script posts
 * them to the page around it. Nothing is stored between requests, so each answer depends only on
 * the URL and the constants here.
 */
import { ownValue } from '../../src/app/core/utilities/records.ts';
import type { Exchange } from '../exchange.ts';
import { send } from '../http.ts';
import { links } from '../links.ts';

/**
 * Replaces each sign by its character code, "<" by "&#60;". A single pass over the text keeps the
 * new ampersands from being escaped again.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** Stands in for a page of the public web site, or for another site that the client links to. */
export function answerSite({ response, url }: Exchange): void {
  // "/sandbox/site/about%20us" gives "/about us", and the bare prefix gives "/". As decoding can
  // bring back signs such as "<", the escaping has to come after it.
  const page = decodeURIComponent(url.pathname.replace('/sandbox/site', '')) || '/';
  const title = escaped(`Public page ${page}`);
  const html = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>${title}</title>
    <style>
      body { font: 1.1rem/1.6 system-ui; max-width: 40rem; margin: 4rem auto; padding: 0 1rem; }
    </style>
  </head>
  <body>
    <h1>${title}</h1>
    <p>This page lies outside the client. The sandbox only names it.</p>
  </body>
</html>`;
  send(response, 200, 'text/html; charset=utf-8', html);
}

/**
 * The message becomes the value of a button, and the page's script puts "webapp3__" before it when
 * it is clicked.
 */
interface Wish {
  readonly name: string;
  readonly detail: string;
  readonly message: string;
}

/** What the fleet dashboard can ask of the page around it. Here each has a button. */
const ways: readonly Wish[] = [
  {
    name: 'Quotes to schedule',
    detail: 'Choose a time for what is priced and approved',
    message: '/fleet/quotes/schedule',
  },
  {
    name: 'Quotes for two vans',
    detail: 'Ask for the next service of Van 1 and Van 2 at once',
    message: '/fleet/vehicles?vehicleIds=11,12',
  },
  { name: 'Appointments', detail: 'See what is booked, and for whom', message: '?refreshPage=true' },
];
const others: readonly Wish[] = [
  { name: 'Change the picture', detail: 'Of the account, in the header', message: '?avatarUrl=/favicon.svg' },
  { name: 'Show the spinner', detail: 'For a second, over the whole page', message: '?spinner=true' },
  {
    name: 'Keep gestures to itself',
    detail: 'Scrolling stays in the dashboard',
    message: '?scrollParent=false',
  },
];

const tiles = (wishes: readonly Wish[]) =>
  wishes
    .map(
      ({ name, detail, message }) =>
        `<button type="button" class="choice" value="${message}">
          <span>${name} <span class="quiet">${detail}</span></span>
        </button>`,
    )
    .join('');

/**
 * Stands in for the fleet dashboard, which is an application of its own. It copies the styles of the page around it.
 */
export function answerDashboard({ response }: Exchange): void {
  // A click can land on a span inside a button, hence closest; one beside the buttons has no value
  // and sends nothing. The spinner would stay without the second message a second later. Opened on
  // its own, the page is its own parent and skips the copying of styles.
  const html = `<!doctype html>
<html lang="en">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width" />
    <title>Fleet dashboard</title>
    <base href="/" />
  </head>
  <body>
    <div class="page">
      <h1>Your fleet</h1>
      <section class="card">
        <h2>What would you like to do?</h2>
        <div class="choices">${tiles(ways)}</div>
      </section>
      <section class="card">
        <h2>Behind the scenes</h2>
        <p class="quiet">
          The dashboard is an application of its own, which the sandbox stands in for. This is what else it can ask of
          the pages around it.
        </p>
        <div class="choices">${tiles(others)}</div>
      </section>
    </div>
    <script>
      const tell = (wish) => parent.postMessage('webapp3__' + wish, location.origin);
      document.onclick = ({ target }) => {
        const { value } = target.closest('button') ?? {};
        if (value) tell(value);
        if (value === '?spinner=true') setTimeout(tell, 1000, '?spinner=false');
      };
      if (parent !== window)
        for (const sheet of parent.document.querySelectorAll('head > style, link[rel=stylesheet]'))
          document.head.append(sheet.cloneNode(true));
      onload = () => tell('?spinner=false');
    </script>
  </body>
</html>`;
  send(response, 200, 'text/html; charset=utf-8', html);
}

export function followLink({ response, url }: Exchange): void {
  // Takes the last part of the path as the name: "/sandbox/links/choose-password" looks up
  // "choose-password".
  const path = ownValue(links, url.pathname.split('/').at(-1) ?? '');
  if (!path) return send(response, 404, 'text/plain', `Links: ${Object.keys(links).join(', ')}`);
  // The link is built on each request, since its token may expire or work only once. With no-store
  // the browser has to ask again and doesn't reuse an older one.
  response.writeHead(302, { Location: path(), 'Cache-Control': 'no-store' }).end();
}
