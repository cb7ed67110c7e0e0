// No import circles: a file that can be reached from itself can't be understood, moved or loaded on its own.
import { existsSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';

/**
 * Resolved imports by file path, kept while the linter's process runs: walks from different files
 * cross the same ones, and a file is read again only when its modification time has changed.
 */
const imports = new Map();

/** Imports that remain in the built code; those of types alone don't make a circle. */
function importsOf(file, root) {
  const changed = statSync(file).mtimeMs;
  const known = imports.get(file);
  if (known?.changed === changed) return known.files;
  // Takes `./b` from `import { a } from './b'` and from `import './b'`, but passes over `import
  // type`. A list of nothing but `type` names is dropped by the filter below; `import { type A, b
  // }` stays.
  const statement = /^(?:import|export)\s+(?!type\b)(?:[^'";]*?\sfrom\s+)?['"]([^'"]+)['"]/gm;
  const files = [...readFileSync(file, 'utf8').matchAll(statement)]
    .filter(([text]) => !/^import\s*\{\s*(?:type\s+\w+(?:\s+as\s+\w+)?\s*,?\s*)+\}/.test(text))
    .map(([, target]) =>
      target.startsWith('@/')
        ? join(root, 'src', target.slice(2))
        : target.startsWith('.')
          ? join(dirname(file), target)
          : '',
    )
    .map((path) =>
      [`${path}.ts`, join(path, 'index.ts'), path].find(
        (candidate) => candidate.endsWith('.ts') && existsSync(candidate),
      ),
    )
    .filter(Boolean);
  imports.set(file, { changed, files });
  return files;
}

/**
 * Searches breadth-first, so the circle it reports is a shortest one through `start`. `cameFrom`
 * marks the files already met, which ends the search even in circles that leave `start` out, and
 * leads back: with a → b → c → a it yields a, b, c, a.
 */
function wayBack(start, root) {
  const cameFrom = new Map([[start, undefined]]);
  const waiting = [start];
  for (let file = waiting.shift(); file; file = waiting.shift()) {
    for (const next of importsOf(file, root)) {
      if (next === start) {
        const way = [start];
        for (let step = file; step; step = cameFrom.get(step)) way.unshift(step);
        return way;
      }
      if (!cameFrom.has(next)) {
        cameFrom.set(next, file);
        waiting.push(next);
      }
    }
  }
  return undefined;
}

export const circlesRule = {
  meta: { type: 'problem', schema: [] },
  create(context) {
    return {
      Program(node) {
        // A name without a file on disk is passed over, since `statSync` would throw on it.
        const way = existsSync(context.filename) && wayBack(context.filename, context.cwd);
        if (way) {
          const names = way.map((file) => relative(join(context.cwd, 'src'), file)).join(' → ');
          context.report({ node, loc: { line: 1, column: 0 }, message: `Import circle: ${names}` });
        }
      },
    };
  },
};
