// Formats, lints and tests just the files and folders that it is given: `npm run check src/core/dates/time.ts`.
// It runs the tests beside them and those in `furtherSpecs`, and compiles the pages with their templates.
import { existsSync, globSync, mkdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { matchesGlob, relative, resolve } from 'node:path';

import { run } from './tools.ts';

const files = process.argv.slice(2).flatMap((path) => {
  const inProject = relative(process.cwd(), resolve(path));
  return statSync(inProject).isDirectory() ? globSync(`${inProject}/**/*.*`) : inProject;
});
if (!files.length) {
  console.log('Name the files or folders to check: npm run check PATH…');
  process.exit(2);
}

/** Tests that don't lie beside what they cover. */
const furtherSpecs: Record<string, string[]> = {
  // All that screens show is opened on odd records, and saved as it was opened.
  'src/{components,features,pages,records}/**': [
    'src/features/diary/odd-land-records.spec.ts',
    'src/features/diary/odd-records.spec.ts',
    'src/testing/senseless-server.spec.ts',
    'src/testing/edited-fields.spec.ts',
    'src/testing/unchanged.spec.ts',
  ],
  'src/features/diary/diary-kinds.ts': ['src/features/diary/todos.spec.ts'],
  'src/records/record-lists.ts': ['src/testing/phones/phones.spec.ts', 'src/testing/record-server.spec.ts'],
  'src/shell/page-table.ts': ['scripts/imports.spec.ts', 'scripts/page-table.spec.ts'],
};

const code = files.filter((file) => /\.(ts|mjs)$/.test(file));
const own = code.map((file) => file.replace(/(\.spec)?\.ts$/, '.spec.ts'));
const further = Object.entries(furtherSpecs).flatMap(([covered, specs]) =>
  files.some((file) => matchesGlob(file, covered) && !file.endsWith('.spec.ts')) ? specs : [],
);
const specs = [...new Set([...own, ...further])].filter((file) => existsSync(file));
const isInApp = files.some((file) => /^src\/.*\.(ts|html)$/.test(file));
const ok =
  run('prettier', '--log-level=warn', '--ignore-unknown', '--write', ...files) &&
  (!isInApp || run('ngc', '-p', 'tsconfig.app.json', '--noEmit')) &&
  (!code.length || run('eslint', '--fix', ...code)) &&
  testApp(specs.filter((file) => file.startsWith('src/'))) &&
  testServer(specs.filter((file) => !file.startsWith('src/')));
process.exit(ok ? 0 : 1);

/** Compiles these tests and what they import, and nothing else. */
function testApp(tests: string[]): boolean {
  if (!tests.length) return true;
  mkdirSync('.cache', { recursive: true });
  const config = `.cache/tsconfig.check-${process.pid}.json`;
  const own = [...tests, 'src/testing/setup.ts'].map((file) => `../${file}`);
  writeFileSync(config, JSON.stringify({ extends: '../tsconfig.spec.json', include: own }));
  const passed = run('ng', 'test', '--ts-config', config, ...tests.flatMap((file) => ['--include', file]));
  rmSync(config);
  return passed;
}

function testServer(tests: string[]): boolean {
  return !tests.length || run('vitest', 'run', '--config', 'vitest.node.config.ts', ...tests);
}
