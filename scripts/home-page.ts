// Renders the home page of a built client into its start page, so that visitors see it before the client has loaded.
// The client itself draws it, on a page without a window. Call this script with the folder of the build.
//
// We tried the framework's own prerendering instead: on a slow phone, all other pages took twice as long, and what
// people had typed meanwhile was lost.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { JSDOM } from 'jsdom';

const folder = resolve(process.argv[2] ?? 'dist/web', 'browser');
const startPage = `${folder}/index.html`;
const html = readFileSync(startPage, 'utf8');
// The phone app has its files on the device, so its start page would be gone before anybody could read it.
if (!html.includes('<div id="home">')) process.exit();
// Links are relative to the page's base.
const page = `${/<base [^>]*>/.exec(html)?.[0]}<app-root></app-root>`;
const { window } = new JSDOM(page, { url: 'http://localhost/', pretendToBeVisual: true });

// Node has some of a browser's globals itself, but these don't know the page.
const ofThePage = ['document', 'Event', 'history', 'localStorage', 'location', 'navigator', 'sessionStorage'];
const missing = Object.getOwnPropertyNames(window).filter((name) => !(name in globalThis));
for (const name of [...missing, ...ofThePage])
  Object.defineProperty(globalThis, name, { value: window[name], configurable: true, writable: true });
Object.assign(globalThis, {
  window,
  fetch: () => new Promise(() => undefined),
  matchMedia: () => ({ matches: false }),
});
Object.assign(window, { scrollTo: () => undefined });

const main = readdirSync(folder).find((name) => name.startsWith('main-'));
await import(pathToFileURL(`${folder}/${main}`).href);
const { document } = window;
for (let tries = 0; !document.querySelector('app-main a[href]'); tries++) {
  if (tries === 200) throw new Error('The home page did not show.');
  await new Promise((later) => setTimeout(later, 50));
}

const home = document.querySelector('app-main');
const host = home?.getAttributeNames().find((name) => name.startsWith('_nghost')) ?? '';
const styles = Array.from(document.querySelectorAll('style'), ({ textContent }) => textContent);
const shown = `<style>${styles.find((text) => text.includes(host))}</style>${home?.outerHTML}`;
writeFileSync(
  startPage,
  html.replace(/(?<=<div id="home">).*?<\/app-main>/s, () => shown),
);
process.exit();
