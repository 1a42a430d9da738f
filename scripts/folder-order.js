import { dirname, relative, resolve, sep } from 'node:path';

/** The folders of src/app. Each knows only those that stand after it. */
export const folders = [
  'shell',
  'fleet',
  'book',
  'garage',
  'appointments',
  'quotes',
  'price',
  'promo',
  'partner',
  'login',
  'account',
  'shared',
  'core',
  'platform',
];
/** Every screen builds on these, so they have no inside that others may not use. */
const sharedGround = ['shared', 'core', 'platform'];

/** Reports imports against the order of the folders, and imports from deep inside another area. */
export const folderOrder = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      order: '{{ to }} stands above {{ from }}, which therefore must not know it (scripts/folder-order.js).',
      inside: 'Another area is reached only through the files that stand at its top.',
      unknown: 'scripts/folder-order.js has to say where {{ from }} stands.',
    },
  },
  create({ filename, cwd, report }) {
    const root = resolve(cwd, 'src/app');
    const [from, ...rest] = relative(root, filename).split(sep);
    if (from === '..' || rest.length === 0) return {};

    const check = ({ source }) => {
      if (typeof source?.value !== 'string' || !source.value.startsWith('.')) return;
      const [to, ...path] = relative(root, resolve(dirname(filename), source.value)).split(sep);
      if (to === from || to === '..') return;
      const data = { from, to };
      if (!folders.includes(from)) report({ node: source, messageId: 'unknown', data });
      else if (folders.indexOf(to) < folders.indexOf(from))
        report({ node: source, messageId: 'order', data });
      // The shell puts the areas together.
      else if (path.length > 1 && from !== 'shell' && !sharedGround.includes(to))
        report({ node: source, messageId: 'inside' });
    };
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
      TSImportType: check,
    };
  },
};
