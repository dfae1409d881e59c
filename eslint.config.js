/*
 * Lints the app, its templates, the server and the tools, and holds the app's imports to one
 * direction. `layers` turns a pattern of forbidden paths into an entry with two checks, for static
 * imports and for `import()`, and the exported list applies it folder by folder. ESLint reads that
 * list in order: where two entries set the same rule for a file, the later one replaces the
 * earlier, options and all.
 */
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';
import { noImportCircle } from './tools/no-import-circle.mjs';

/** Imports go one way: app, pages, ui, data, core; a page area keeps out of the others. */
const layers = (files, forbidden, message) => ({
  files,
  rules: {
    'no-restricted-imports': ['error', { patterns: [{ regex: forbidden, message }] }],
    // The rule above doesn't see what is loaded later.
    'no-restricted-syntax': [
      'error',
      { selector: `ImportExpression[source.value=/${forbidden.replaceAll('/', String.raw`\/`)}/]`, message },
    ],
  },
});
/**
 * Matches a relative path that climbs at least once, with or without `app/` after it:
 * `../../data/x` and `../app/data/x` both meet `${up}data/`, while `./data/x` doesn't.
 */
const up = String.raw`^(\.\./)+(app/)?`;
/**
 * The order is the rule: a wing is refused those after it, so `lists` can't use `records` or
 * `social`, while `social`, the last, is refused only the pages.
 */
const wings = ['basics', 'forms', 'lists', 'records', 'social'];
/**
 * Said by both page entries, which differ in depth: for a file right in its area `../` already
 * leaves it, one folder down it takes `../../`. Paths that climb to `config` or `testing` stay
 * open to both.
 */
const ownArea = 'A page area uses @ui, @data and @core; what two areas need moves down a layer.';

export default defineConfig(
  { ignores: ['node_modules/', 'www/', '.angular/', 'android/', 'ios/', 'out-tsc/'] },
  {
    files: ['src/**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic, ...angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      // Nobody waits for some promises: `void` says that this is meant.
      '@typescript-eslint/no-floating-promises': 'error',
      '@angular-eslint/component-selector': ['error', { type: 'element', style: 'kebab-case', prefix: [] }],
      '@angular-eslint/component-class-suffix': ['error', { suffixes: ['Component', 'Page'] }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      // A switch typed `boolean` keeps the branches behind it alive for the compiler.
      '@typescript-eslint/no-inferrable-types': 'off',
    },
  },
  {
    files: ['{src,server,e2e,bench,tools}/**/*.ts'],
    plugins: { own: { rules: { 'no-import-circle': noImportCircle } } },
    rules: { 'own/no-import-circle': 'error' },
  },
  layers(['src/app/core/**'], `${up}(data|ui|pages)/|^@(data|ui)/`, 'core uses nothing above it.'),
  layers(['src/app/data/**'], `${up}(ui|pages)/|^@ui/`, 'data uses core only.'),
  ...wings.map((wing, index) =>
    layers(
      [`src/app/ui/${wing}/**`],
      [`${up}pages/`, ...wings.slice(index + 1).map((above) => `(^@ui/|${up})${above}/`)].join('|'),
      `ui uses data and core, and each of its wings the ones before it: ${wings.join(', ')}.`,
    ),
  ),
  layers(['src/app/pages/*/*/**'], String.raw`^(\.\./){2,}(?!(\.\./)*(config|testing)\b)|/pages/`, ownArea),
  layers(['src/app/pages/*/*.ts'], String.raw`^\.\./(?!(\.\./)*(config|testing)\b)|/pages/`, ownArea),
  {
    files: ['src/**/*.html'],
    extends: [...angular.configs.templateRecommended, ...angular.configs.templateAccessibility],
  },
  {
    files: ['server/**/*.ts', 'e2e/**/*.ts', 'bench/**/*.ts', 'tools/**/*.ts'],
    extends: [...tseslint.configs.recommended, ...tseslint.configs.stylistic],
    rules: { '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }] },
  },
);
