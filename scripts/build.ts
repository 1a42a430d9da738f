// Runs "ng build" with the same options. Then it bundles the code of each page into a few files and lists them in the
// start page, so that the browser requests them together with the client. Otherwise it would discover them one after the
// other, and each step takes a slow phone a second.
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
import { filesOfPages, type Outputs, packsOf } from './page-packs.ts';

/** Bundles the files of each pack into one file. */
async function packFiles(browser: string, main: string, outputs: Outputs) {
  const packs = packsOf(outputs, main);
  const packOf = (path: string) => packs.findIndex(({ files }) => files.includes(basename(path)));
  const client = await rolldown({
    input: `${browser}/${main}`,
    preserveEntrySignatures: 'allow-extension',
    // This check is pointless here: it would judge the first build's files, not the client's own code.
    checks: { ineffectiveDynamicImport: false },
  });
  const { output } = await client.generate({
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    minify: { mangle: false, compress: false },
    codeSplitting: {
      // A pack doesn't include the files that it imports from another pack.
      includeDependenciesRecursively: false,
      groups: [
        { name: 'main', tags: ['$initial'], priority: 1 },
        { name: (path) => (packOf(path) < 0 ? null : `pack ${packOf(path)}`), debugName: 'pages' },
      ],
    },
  });
  return output.filter((file) => file.type === 'chunk');
}

async function improve(folder: string): Promise<void> {
  const browser = `${folder}/browser`;
  const report = `${folder}/browser-stats.json`;
  const { outputs } = JSON.parse(readFileSync(report, 'utf8')) as { outputs: Outputs };
  rmSync(report);
  const scripts = Object.keys(outputs).filter((name) => name.endsWith('.js'));
  const main = scripts.find((name) => outputs[name]?.entryPoint === 'src/main.ts') ?? '';

  const packs = await packFiles(browser, main, outputs);
  for (const name of scripts) rmSync(`${browser}/${name}`);
  for (const { fileName, code } of packs) writeFileSync(`${browser}/${fileName}`, code);
  const newMain = packs.find(({ isEntry }) => isEntry)?.fileName ?? '';

  const files: string[] = [];
  const placeOf = (name: string) => (files.includes(name) ? files.indexOf(name) : files.push(name) - 1);
  const places = filesOfPages(outputs, main).map(([page, itsFiles]) => {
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
  // The licences of all libraries are published with them. The framework's build leaves out that of the font.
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
