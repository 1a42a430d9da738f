import { readdirSync, readFileSync } from 'node:fs';
import { relative, resolve } from 'node:path';

const declaration =
  /^export (?:default |abstract |async )*(?:const|let|function|class|interface|type|enum) (\w+)/gm;

let places = new Map();
let knownSince = 0;

/** Returns the files that export each name. */
function findNames(folder) {
  const files = readdirSync(folder, { recursive: true }).filter((file) => file.endsWith('.ts'));
  const found = new Map();
  for (const file of files.map((name) => resolve(folder, name)))
    for (const [, name] of readFileSync(file, 'utf8').matchAll(declaration))
      found.set(name, [...(found.get(name) ?? []), file]);
  return found;
}

/** Reports a name that two files export for different things: a reader who looks it up may find the wrong one. */
export const noSharedNames = {
  meta: { type: 'problem', schema: [], messages: { shared: '{{ name }} is also exported by {{ other }}' } },
  create: ({ filename, cwd, report }) => ({
    'ExportNamedDeclaration > .declaration > .id, ExportNamedDeclaration > VariableDeclaration > .declarations > .id'(
      node,
    ) {
      // An editor keeps this rule running for hours while the files change.
      if (Date.now() - knownSince > 5_000) {
        places = findNames(resolve(cwd, 'src/app'));
        knownSince = Date.now();
      }
      const other = places.get(node.name)?.find((file) => file !== filename);
      if (other)
        report({ node, messageId: 'shared', data: { name: node.name, other: relative(cwd, other) } });
    },
  }),
};
