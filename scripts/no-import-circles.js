import { existsSync, readFileSync } from 'node:fs';
import { dirname, relative, resolve } from 'node:path';
import ts from 'typescript';

const known = new Map();
let knownSince = 0;

/** The project's own files that a file imports, also for types only or on first use. */
function importsOf(file) {
  if (!known.has(file)) {
    const { importedFiles } = ts.preProcessFile(readFileSync(file, 'utf8'));
    const names = importedFiles.map(({ fileName }) => fileName).filter((name) => name.startsWith('.'));
    const files = names.map((name) => resolve(dirname(file), name.replace(/(\.ts)?$/, '.ts')));
    known.set(file, files.filter(existsSync));
  }
  return known.get(file);
}

/** Returns the shortest way on which a file imports itself, or null. */
function circleOf(file) {
  const ways = importsOf(file).map((imported) => [imported]);
  const seen = new Set();
  for (const way of ways) {
    const last = way.at(-1);
    if (last === file) return way;
    if (seen.has(last)) continue;
    seen.add(last);
    ways.push(...importsOf(last).map((imported) => [...way, imported]));
  }
  return null;
}

/** Reports files that import each other in a circle: none of them can be read, tested or loaded without the others. */
export const noImportCircles = {
  meta: { type: 'problem', schema: [], messages: { circle: 'Imports itself: {{ way }}' } },
  create: ({ filename, cwd, report }) => ({
    Program(node) {
      // An editor keeps this rule running for hours while the files change.
      if (Date.now() - knownSince > 5_000) {
        known.clear();
        knownSince = Date.now();
      }
      const way = circleOf(filename)?.map((file) => relative(cwd, file));
      if (way) report({ node, messageId: 'circle', data: { way: way.join(' > ') } });
    },
  }),
};
