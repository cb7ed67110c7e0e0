// Types of everything, lint of what has changed since a revision (everything when none is given).
import { existsSync } from 'node:fs';

import { output, run } from './tools.ts';

const since = process.argv[2];
const changed = since ? output('git', 'diff', '--name-only', '--diff-filter=d', since).split('\n') : ['.'];
const code = since ? changed.filter((file) => /\.(ts|mjs)$/.test(file) && existsSync(file)) : changed;
const ok =
  run('ngc', '-p', 'tsconfig.app.json', '--noEmit') &&
  run('tsc', '-p', 'tsconfig.spec.json', '--noEmit') &&
  run('tsc', '-p', 'tsconfig.node.json') &&
  (!code.length || run('eslint', '--max-warnings=0', ...code));
process.exit(ok ? 0 : 1);
