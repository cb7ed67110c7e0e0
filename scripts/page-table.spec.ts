/*
 * Holds the table of pages, read as text, against the source files: where each page lies, whether
 * another file names it, and whether an input it requires is optional for whoever opens it. The
 * first and last tests share the names and paths matched here.
 */
import { globSync, readFileSync } from 'node:fs';

import { pageNames, pageTable, segmentOf } from './page-table.ts';

const lazy = [...pageTable.matchAll(/(\w+Page): \(\) =>\s*import\('@\/pages\/([^']+)'\)/g)];
const first = [...pageTable.matchAll(/import \{ (\w+Page) \} from '@\/pages\/([^']+)'/g)];

it('finds each page in the file that bears its name, or in one of pages that are alike', () => {
  const misplaced = [...lazy, ...first].filter(([, page, file]) => {
    return !file.endsWith('.pages') && !file.endsWith(`/${segmentOf(page)}.page`);
  });
  expect(misplaced).toEqual([]);
  expect(lazy.length + first.length).toBeGreaterThan(7);
});

it('can reach each page from another', () => {
  const files = globSync('src/{actions,components,features,navigation,pages,shell}/**/*.{ts,html}');
  const texts = files.filter((file) => !file.endsWith('.spec.ts')).map((file) => readFileSync(file, 'utf8'));
  const unreached = pageNames.filter((page) => {
    // A file that declares the page doesn't count as a way to it.
    return !texts.some((text) => text.includes(`'${page}'`) && !text.includes(`class ${page} `));
  });
  // Both open by their names alone.
  expect(unreached).toEqual(['DashboardLandingPage', 'MilkPillarHelpPage']);
});

// To the compiler, an input with a default and one that has to be given look the same.
it('needs nothing that whoever opens a page may leave out', () => {
  const names = ['page-names', 'asked-pages'].map((file) =>
    readFileSync(`src/navigation/${file}.ts`, 'utf8'),
  );
  const needed = [...lazy, ...first].flatMap(([, page, file]) => {
    // The match ends at a semicolon only if the next line is indented by two spaces or closes the
    // type, so parameters over several lines stay whole.
    const params = new RegExp(`^  ${page}: (.*?);\n(?=  \\S|})`, 'ms').exec(names.join('\n'))?.[1];
    expect(params, page).toBeDefined();
    // Cuts the file after each top-level class; abstract classes are kept because a page may
    // inherit their inputs.
    const classes = readFileSync(`src/pages/${file}.ts`, 'utf8').split(/^}$/m);
    const code = classes
      .filter((one) => /\babstract class /.test(one) || one.includes(`class ${page} `))
      .join();
    const inputs = [...code.matchAll(/(\w+) = input\.required\b/g)].map(([, input]) => input);
    return inputs.filter((input) => params?.includes(`${input}?:`)).map((input) => `${page}.${input}`);
  });
  expect(needed).toEqual([]);
});
