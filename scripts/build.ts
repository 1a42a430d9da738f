// "ng build", which takes the same options, and then a note in the start page: which files the first page of an address
// needs. So the browser asks for them together with the client. It would hear of them one after the other otherwise,
// which takes a slow phone a second each.
import { spawnSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';

const promotion = (page: string) => ['promo/promo.routes', `promo/${page}.component`];
const partnerOffer = promotion('partner-offer/partner-offer');

/** What is imported on first use, by the first part of the address. What these files import follows from the build. */
const pages: Readonly<Record<string, readonly string[]>> = {
  appointments: ['appointments/appointments.routes', 'appointments/list/appointments.component'],
  book: ['book/book.routes', 'book/zip/zip.component'],
  'coming-soon': promotion('coming-soon/coming-soon'),
  dorev: partnerOffer,
  login: ['login/login.routes', 'login/login-page/login-page.component'],
  maintenance: ['partner/partner.routes', 'partner/maintenance/maintenance-welcome.component'],
  newaccount: ['login/login.routes', 'login/signup/signup-page.component'],
  p: [
    'shell/landing-page.routes',
    'book/single-service/single-service-flow.component',
    'book/zip/zip.component',
  ],
  prevalo: ['partner/partner.routes', 'partner/prevalo/prevalo-welcome.component'],
  promo: promotion('signup/promo-signup'),
  promotion: promotion('signup/promo-signup'),
  pyrelle: promotion('pyrelle/pyrelle'),
  zevazad: partnerOffer,
  zivov: partnerOffer,
};

interface Output {
  readonly entryPoint?: string;
  readonly imports: readonly { readonly path: string; readonly kind: string }[];
}

function noteFiles(folder: string): void {
  const report = `${folder}/browser-stats.json`;
  const { outputs } = JSON.parse(readFileSync(report, 'utf8')) as { outputs: Record<string, Output> };
  rmSync(report);

  const fileOf = (source: string) => {
    const file = Object.keys(outputs).find((name) => outputs[name]?.entryPoint === `src/app/${source}.ts`);
    if (!file) throw new Error(`${source} has no file of its own: scripts/build.ts names it in vain.`);
    return file;
  };

  const files: string[] = [];
  /** The place of the file in the list, and of all that it imports but the client's first file. */
  const addAll = (file: string, places: Set<number>) => {
    if (!files.includes(file)) files.push(file);
    const place = files.indexOf(file);
    if (places.has(place) || file.startsWith('main-')) return places;
    places.add(place);
    const imported = outputs[file]?.imports.filter(({ kind }) => kind === 'import-statement') ?? [];
    for (const { path } of imported) addAll(path, places);
    return places;
  };

  const placesOf = Object.entries(pages).map(([page, sources]) => {
    const places = new Set<number>();
    for (const source of ['shell/app.routes', ...sources]) addAll(fileOf(source), places);
    return [page, [...places]] as const;
  });
  const startPage = `${folder}/browser/index.html`;
  const note = JSON.stringify({ files, pages: Object.fromEntries(placesOf) });
  writeFileSync(startPage, readFileSync(startPage, 'utf8').replace(/(?<=id="page-files">)[^<]*/, note));
}

const { status } = spawnSync('ng', ['build', '--stats-json', ...process.argv.slice(2)], { stdio: 'inherit' });
if (status !== 0) process.exit(status ?? 1);
for (const edition of readdirSync('dist').map((name) => `dist/${name}`)) {
  if (!existsSync(`${edition}/browser-stats.json`)) continue;
  noteFiles(edition);
  const home = spawnSync('node', ['scripts/home-page.ts', edition], { stdio: 'inherit' });
  if (home.status !== 0) process.exit(1);
}
