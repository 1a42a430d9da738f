// "ng build", which takes the same options, and then what makes the first page of an address come sooner: its code in a
// few files instead of many, and a note in the start page which ones these are. So the browser asks for them together
// with the client. It would hear of them one after the other otherwise, which takes a slow phone a second each.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  appendFileSync,
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { basename } from 'node:path';
import { rolldown } from 'rolldown';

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

/** The files that each page needs beside the client's first one, by the report of the build. */
function filesOfPages(outputs: Readonly<Record<string, Output>>, main: string): Map<string, Set<string>> {
  const fileOf = (source: string) => {
    const file = Object.keys(outputs).find((name) => outputs[name]?.entryPoint === `src/app/${source}.ts`);
    if (!file) throw new Error(`${source} has no file of its own: scripts/build.ts names it in vain.`);
    return file;
  };
  const addAll = (file: string, files: Set<string>) => {
    if (file === main || files.has(file)) return;
    files.add(file);
    const imports = outputs[file]?.imports.filter(({ kind }) => kind === 'import-statement') ?? [];
    for (const { path } of imports) addAll(path, files);
  };
  return new Map(
    Object.entries(pages).map(([page, sources]) => {
      const files = new Set<string>();
      for (const source of ['shell/app.routes', ...sources]) addAll(fileOf(source), files);
      return [page, files];
    }),
  );
}

/** Makes one file of those that the same pages need: a slow phone waits longer for many small ones. */
async function packFiles(browser: string, main: string, needed: ReadonlyMap<string, ReadonlySet<string>>) {
  const pagesThatNeed = (path: string) =>
    Array.from(needed, ([page, files]) => (files.has(basename(path)) ? page : ''))
      .filter(Boolean)
      .join() || null;
  const bundle = await rolldown({ input: `${browser}/${main}`, preserveEntrySignatures: 'allow-extension' });
  const { output } = await bundle.generate({
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    minify: { mangle: false, compress: false },
    codeSplitting: {
      // What a file imports is needed by the same pages at least, so it finds its own place.
      includeDependenciesRecursively: false,
      groups: [
        { name: 'main', tags: ['$initial'], priority: 1 },
        { name: pagesThatNeed, debugName: 'pages' },
      ],
    },
  });
  return output.filter((file) => file.type === 'chunk');
}

async function improve(folder: string): Promise<void> {
  const browser = `${folder}/browser`;
  const report = `${folder}/browser-stats.json`;
  const { outputs } = JSON.parse(readFileSync(report, 'utf8')) as { outputs: Record<string, Output> };
  rmSync(report);
  const scripts = Object.keys(outputs).filter((name) => name.endsWith('.js'));
  const main = scripts.find((name) => outputs[name]?.entryPoint === 'src/main.ts') ?? '';
  const needed = filesOfPages(outputs, main);

  const packs = await packFiles(browser, main, needed);
  for (const name of scripts) rmSync(`${browser}/${name}`);
  for (const { fileName, code } of packs) writeFileSync(`${browser}/${fileName}`, code);
  const newMain = packs.find(({ isEntry }) => isEntry)?.fileName ?? '';

  const files: string[] = [];
  const placeOf = (name: string) => (files.includes(name) ? files.indexOf(name) : files.push(name) - 1);
  const places = Array.from(needed, ([page, itsFiles]) => {
    const itsPacks = packs.filter(({ moduleIds }) => moduleIds.some((id) => itsFiles.has(basename(id))));
    const names = new Set(itsPacks.flatMap(({ fileName, imports }) => [fileName, ...imports]));
    names.delete(newMain);
    return [page, Array.from(names, placeOf)] as const;
  });
  const note = JSON.stringify({ files, pages: Object.fromEntries(places) });
  const startPage = `${browser}/index.html`;
  let html = readFileSync(startPage, 'utf8').replace(/(?<=id="page-files">)[^<]*/, note);
  // A content security policy names each script of the page by its hash.
  for (const [, script] of html.matchAll(/<script>(.*?)<\/script>/gs))
    html = html.replace(hashOf(script), hashOf(script.replaceAll(main, newMain)));
  writeFileSync(startPage, html.replaceAll(main, newMain));
  // Whoever gets the libraries gets their licences, too. The framework's build has left out the font's.
  const licences = `${browser}/3rdpartylicenses.txt`;
  renameSync(`${folder}/3rdpartylicenses.txt`, licences);
  appendFileSync(licences, readFileSync('node_modules/@fontsource-variable/inter/LICENSE'));
}

const hashOf = (script: string) => createHash('sha256').update(script).digest('base64');

const { status } = spawnSync('ng', ['build', '--stats-json', ...process.argv.slice(2)], { stdio: 'inherit' });
if (status !== 0) process.exit(status ?? 1);
for (const edition of readdirSync('dist').map((name) => `dist/${name}`)) {
  if (!existsSync(`${edition}/browser-stats.json`)) continue;
  await improve(edition);
  const home = spawnSync('node', ['scripts/home-page.ts', edition], { stdio: 'inherit' });
  if (home.status !== 0) process.exit(1);
}
