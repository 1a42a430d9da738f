import { readdirSync } from 'node:fs';
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';
import eslint from '@eslint/js';
import { noImportCircles } from './scripts/no-import-circles.js';
import { noSharedNames } from './scripts/no-shared-names.js';

/** Every folder of the client that isn't shared ground is an area. */
const areas = readdirSync(new URL('src/app/', import.meta.url))
  .filter((folder) => !['core', 'platform', 'shared', 'shell'].includes(folder))
  .join('|');

const noWholeModules = {
  group: ['@angular/**'],
  importNamePattern: 'Module$',
  message: 'Import the single directives: the compiler names those that the template does not use.',
};

const restrictImports = (...patterns) => ({
  '@typescript-eslint/no-restricted-imports': ['error', { patterns: [noWholeModules, ...patterns] }],
});

/** Refuses imports from the given folders of src/app. */
const noImport = (folders, message) => restrictImports({ regex: `^(\\.\\./)+(${folders})`, message });

export default tseslint.config(
  { ignores: ['dist', '.angular', 'node_modules', 'playwright-report', 'test-results'] },
  {
    files: ['**/*.ts'],
    extends: [eslint.configs.recommended, ...tseslint.configs.strict, ...tseslint.configs.stylistic],
    plugins: {
      vidadi: { rules: { 'no-import-circles': noImportCircles, 'no-shared-names': noSharedNames } },
    },
    rules: {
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
      ...restrictImports(),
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
  { files: ['src/app/**/*.ts'], rules: { 'vidadi/no-shared-names': 'error' } },
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  {
    files: ['src/app/{core,platform}/**/*.ts'],
    rules: noImport(`${areas}|shell|shared/`, 'What every screen stands on knows no screen.'),
  },
  {
    files: ['src/app/shared/**/*.ts'],
    rules: noImport(`${areas}|shell/`, 'Shared pieces know no area.'),
  },
  {
    files: [`src/app/{${areas.replaceAll('|', ',')}}/**/*.ts`],
    rules: noImport(`(${areas})/.+/|shell/`, 'Another area is reached through its own top folder only.'),
  },
  { files: ['sandbox/**/*.ts', 'scripts/**/*.ts'], rules: { 'no-console': 'off' } },
);
