import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

// A file that nothing imports was probably forgotten in a table, such as the rows of the diary.
it('finds no file in the app that only tests use', () => {
  const files = globSync('src/**/*.ts').filter((file) => !/\.spec\.ts$|^src\/testing\//.test(file));
  const used = new Set(readFileSync('angular.json', 'utf8').match(/src\/[\w./-]+\.ts/g));
  for (const file of files) {
    for (const [, path] of readFileSync(file, 'utf8').matchAll(/\b(?:from|import) ?\(?'([@.][^']+)'/g)) {
      used.add(`${path.startsWith('@') ? path.replace('@', 'src') : join(dirname(file), path)}.ts`);
    }
  }
  // No screen uses these yet.
  const unused = [
    'src/features/dashboard/fei.service.ts',
    'src/features/dashboard/plx-dial.component.ts',
    'src/server/storage/file-storage.service.ts',
  ];
  expect(files.filter((file) => !used.has(file)).sort()).toEqual(unused);
});
