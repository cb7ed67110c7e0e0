/*
 * Sets the lint rules by folder, as a list of blocks that ESLint merges from top to bottom for
 * each file. Where two blocks that match a file set the same rule, the later one's options replace
 * the earlier ones whole, so a block that adds a restriction has to repeat those it wants to keep.
 * The blocks go from all TypeScript to `src/`, then to single folders, and end with exceptions for
 * tables and tests. The order of layers and the search for import circles come from the two rules
 * in `lint/`.
 */
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

import { circlesRule } from './lint/circles.mjs';
import { layersRule } from './lint/layers.mjs';

const ionicByPath = {
  name: '@ionic/angular',
  message:
    "Import each component by its own path ('@ionic/angular/ion-item'): this one puts every lazy page's components into the first load.",
};
/**
 * The block for `src/platform/` leaves this group out, and by that alone its files may import
 * plug-ins; the one for features has to list it again.
 */
const plugins = {
  group: ['@capacitor/*', '@capacitor-firebase/*', '@aparajita/*'],
  message:
    'Plug-ins are reached through platform/ only: add what you need to the file of that facility there.',
};
/** The compiler's list of what a browser has is as new as the compiler. */
const laterThanPhones = ['canParse', 'parse'].map((property) => ({
  object: 'URL',
  property,
  message:
    'Phones that the app supports (iOS 17.0, web view 119) may lack this: see core/texts/web-address.ts.',
}));
/**
 * Shown for an import of `Clock`, for `Date.now()` and for `new Date()` without arguments; `new
 * Date(value)` passes, as it reads no clock.
 */
const clock = 'Rules take `now` as an argument; only services read the clock.';
/**
 * Exempt from the limit of 400 lines, by a block that must follow the one that sets it. A spec in
 * `src/core/analytics/` still gets 500, from the last block.
 */
const tables = [
  'src/core/analytics/**',
  'src/core/events/topics.ts',
  'src/navigation/page-names.ts',
  'src/shell/page-table.ts',
];

export default tseslint.config(
  { ignores: ['dist', 'node_modules', '.angular', '.cache', 'android', 'ios', 'src/assets'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended, tseslint.configs.stylistic],
    rules: {
      'max-lines': ['error', { max: 400, skipBlankLines: false }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { house: { rules: { layers: layersRule, circles: circlesRule } } },
    rules: {
      'house/layers': 'error',
      'house/circles': 'error',
      '@angular-eslint/component-class-suffix': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/directive-selector': 'off',
      'no-restricted-imports': ['error', { paths: [ionicByPath], patterns: [plugins] }],
      'no-restricted-properties': ['error', ...laterThanPhones],
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  {
    files: ['src/platform/**/*.ts'],
    rules: { 'no-restricted-imports': ['error', { paths: [ionicByPath] }] },
  },
  {
    files: ['src/features/**/*.ts'],
    ignores: [
      '**/*.{service,component,directive,page,action,field,frame,spec}.ts',
      // What they show follows the stored records.
      '**/live-*.ts',
      '**/testing/**',
      // They say how their records are loaded, too.
      'src/features/diary/kinds/**',
    ],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [ionicByPath, { name: '@/core/dates/clock', importNames: ['Clock'], message: clock }],
          patterns: [
            plugins,
            {
              group: ['**/*.service', '**/*.component', '**/*.page'],
              message:
                'A file of rules knows no service and no screen: pass it the values, or name the file for its role (.service, .component …).',
              allowTypeImports: true,
            },
          ],
        },
      ],
      'no-restricted-syntax': [
        'error',
        { selector: "CallExpression[callee.object.name='Date'][callee.property.name='now']", message: clock },
        { selector: "NewExpression[callee.name='Date'][arguments.length=0]", message: clock },
        {
          selector: 'ObjectExpression > Property[key.name=/^(returnedToVATDate|clearedDate)$/]',
          message: 'Only `letBack` returns anybody to the vat: it asks all treatments of the farm.',
        },
      ],
    },
  },
  { files: tables, rules: { 'max-lines': 'off' } },
  {
    files: ['**/*.spec.ts', 'src/testing/**/*.ts'],
    rules: { 'house/layers': 'off', 'max-lines': ['error', 500] },
  },
);
