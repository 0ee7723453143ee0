/*
 * Sets up linting for the whole project as a flat list, in which later entries override earlier
 * ones for the files they share. General rules come first, then those for TypeScript, tools,
 * Angular code and templates.
 */
import eslint from '@eslint/js';
import angular from 'angular-eslint';
import prettier from 'eslint-config-prettier';
import { defineConfig, globalIgnores } from 'eslint/config';
import globals from 'globals';
import tseslint from 'typescript-eslint';
import { folderOrder } from './eslint-rules/folder-order.js';

/**
 * A leading underscore marks what is unused on purpose. Rest siblings are let off, so `const {
 * body, ...record } = asset` may serve just to leave `body` out.
 */
const unusedVariables = [
  'error',
  {
    argsIgnorePattern: '^_',
    varsIgnorePattern: '^_',
    destructuredArrayIgnorePattern: '^_',
    ignoreRestSiblings: true,
  },
];

/** Node's test runner itself waits for what they return. */
const nodeTests = [{ from: 'package', name: ['describe', 'it', 'suite', 'test'], package: 'node:test' }];

/**
 * The order matters: prettier stands last to switch off formatting rules that earlier entries
 * turned on. The promise rules need type information, so a file they cover must belong to one of
 * the three listed projects or it cannot be parsed. The inline template processor hands templates
 * on as HTML, which the entry for templates then picks up.
 */
export default defineConfig([
  globalIgnores(['dist/', 'dist-preview/', '.angular/', 'coverage/', 'test-results/', 'playwright-report/']),
  eslint.configs.recommended,
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: { '@typescript-eslint/no-unused-vars': unusedVariables },
  },
  // A promise that nobody waits for hides its failure.
  {
    files: ['{src,e2e,local-platform}/**/*.ts'],
    languageOptions: {
      parserOptions: { project: ['tsconfig.app.json', 'tsconfig.spec.json', 'tsconfig.tools.json'] },
    },
    rules: {
      '@typescript-eslint/no-floating-promises': ['error', { allowForKnownSafeCalls: nodeTests }],
      '@typescript-eslint/no-misused-promises': 'error',
    },
  },
  // Playwright reads the fixtures that a function needs from its parameter's pattern, also an empty one.
  {
    files: ['e2e/**/*.ts'],
    rules: { 'no-empty-pattern': ['error', { allowObjectPatternsAsParameters: true }] },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { veldra: { rules: { 'folder-order': folderOrder } } },
    rules: {
      'veldra/folder-order': 'error',
      '@angular-eslint/directive-selector': 'off',
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['kn', 'kv', 'kh'], style: 'kebab-case' },
      ],
    },
  },
  {
    files: ['src/{app,library}/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    files: ['*.js', 'eslint-rules/**', 'scripts/**', 'bench/**'],
    languageOptions: { globals: globals.node },
  },
  { files: ['src/**/*.js'], languageOptions: { globals: globals.browser } },
  prettier,
]);
