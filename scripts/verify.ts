// Format and lint of what has changed since a revision (of everything when none is given), and the types of everything.
import { existsSync } from 'node:fs';

import { output, run } from './tools.ts';

const since = process.argv[2];
const changed =
  since && output('git', 'diff', '--name-only', '--diff-filter=d', since).split('\n').filter(existsSync);
const files = changed || ['.'];
const code = changed ? changed.filter((file) => /\.(ts|mjs)$/.test(file)) : files;

const ok =
  (!files.length || run('prettier', '--check', '--log-level=warn', '--ignore-unknown', ...files)) &&
  run('ngc', '-p', 'tsconfig.app.json', '--noEmit') &&
  run('tsc', '-p', 'tsconfig.spec.json', '--noEmit') &&
  run('tsc', '-p', 'tsconfig.node.json') &&
  (!code.length || run('eslint', '--max-warnings=0', ...code));
process.exit(ok ? 0 : 1);
