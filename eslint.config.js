/*
 * Sets the lint rules in layers, from all TypeScript files down to single folders. The three rules
 * from `scripts` are registered once, as the plugin `vidadi`, in the layer for all TypeScript
 * files; circles of imports are forbidden there, while the order of folders and shared names are
 * checked only in `src/app`. Angular's rules cover `src`, and since inline templates are taken out
 * by the processor, templates are linted whether they stand in a component or in an HTML file.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import eslint from '@eslint/js';
import { folderOrder } from './scripts/folder-order.js';
import { noImportCircles } from './scripts/no-import-circles.js';
import { noSharedNames } from './scripts/no-shared-names.js';

const noWholeModules = {
  group: ['@angular/**'],
  importNamePattern: 'Module$',
  message: 'Import the single directives: the compiler names those that the template does not use.',
};

const noWholeIconPacks = {
  regex: '^@fortawesome/free-[a-z]+-svg-icons$',
  allowTypeImports: true,
  message:
    'Import each icon from its own file, such as .../faCar: a whole pack would be loaded by every page.',
};

/**
 * Order matters: where several objects match a file, the later one wins for the same rule. A
 * script first gets `no-console` as an error and then has it switched off, so moving that object
 * to the top would undo it. The same holds for the promises in `e2e`, and for the settings at the
 * end, where rules that need type information are disabled. The first object has nothing but
 * `ignores`, which makes it count for the whole run.
 */
export default tseslint.config(
  { ignores: ['dist', '.angular', 'node_modules', 'playwright-report', 'test-results'] },
  {
    files: ['**/*.ts'],
    extends: [eslint.configs.recommended, ...tseslint.configs.strict, ...tseslint.configs.stylistic],
    plugins: {
      vidadi: {
        rules: {
          'folder-order': folderOrder,
          'no-import-circles': noImportCircles,
          'no-shared-names': noSharedNames,
        },
      },
    },
    languageOptions: {
      parserOptions: {
        project: ['tsconfig.check.json', 'tsconfig.node.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    rules: {
      '@typescript-eslint/no-floating-promises': [
        'error',
        { allowForKnownSafeCalls: [{ from: 'package', package: 'node:test', name: 'test' }] },
      ],
      '@typescript-eslint/no-misused-promises': 'error',
      'vidadi/no-import-circles': 'error',
      '@typescript-eslint/consistent-type-definitions': ['error', 'interface'],
      '@typescript-eslint/no-extraneous-class': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      'no-console': 'error',
      eqeqeq: ['error', 'always'],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@typescript-eslint/no-restricted-imports': ['error', { patterns: [noWholeModules, noWholeIconPacks] }],
      '@angular-eslint/component-selector': [
        'error',
        [
          { type: 'element', prefix: 'app', style: 'kebab-case' },
          // For components that are the cells of a table.
          { type: 'attribute', prefix: 'app', style: 'camelCase' },
        ],
      ],
      '@angular-eslint/directive-selector': [
        'error',
        { type: 'attribute', prefix: ['app', 'hide', 'mat', 'vidadi'], style: 'camelCase' },
      ],
      'no-restricted-syntax': [
        'error',
        {
          selector:
            "ClassDeclaration[decorators.0.expression.callee.name='Component'] > ClassBody > PropertyDefinition[readonly=false][accessibility!='private'][static=false]",
          message: 'What a template can read is readonly: a signal, an input or a constant.',
        },
      ],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    rules: { 'vidadi/folder-order': 'error', 'vidadi/no-shared-names': 'error' },
  },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "BoundAttribute[name='innerHTML']",
          message: 'Show formatted text with `appFormattedText`.',
        },
      ],
    },
  },
  { files: ['sandbox/**/*.ts', 'scripts/**/*.ts'], rules: { 'no-console': 'off' } },
  {
    // A test's callbacks may answer Playwright's promises: their failure ends the test.
    files: ['e2e/**/*.ts'],
    rules: {
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: { arguments: false } }],
    },
  },
  // These belong to no tsconfig, since they need the values of a deployment.
  {
    files: ['src/settings/*_{dev,stage,prod}.ts'],
    extends: [tseslint.configs.disableTypeChecked],
  },
);
