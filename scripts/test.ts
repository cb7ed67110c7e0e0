// Everything that has to hold before a change may land. The last line counts all of it.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, rmSync } from 'node:fs';

import { provideChromium } from './chromium.ts';

const reports = '.cache/reports';
rmSync(reports, { recursive: true, force: true });
mkdirSync(reports, { recursive: true });

// Fails at once if there is no browser.
process.env.CHROMIUM = provideChromium();

let passed = 0;
let failed = 0;
const faults: string[] = [];
/** Repeated in the end, as often only the end of a long output is kept. */
const errors: string[] = [];

step('Format, types and lint', () => run('node', 'scripts/verify.ts'));
tests('Rules and services', 'app', (report) =>
  run('ng', 'test', '--reporters=default', '--reporters=json', `--output-file=${report}`, '--progress=false'),
);
tests('Dates on a phone far away', 'dates', (report) =>
  run(
    'env',
    'TZ=America/Los_Angeles',
    'ng',
    'test',
    '--include=src/core/dates',
    '--reporters=default',
    '--reporters=json',
    `--output-file=${report}`,
    '--progress=false',
  ),
);
tests('Tools and record server', 'tools', (report) =>
  run(
    'vitest',
    'run',
    '--config=vitest.node.config.ts',
    '--reporter=default',
    '--reporter=json',
    `--outputFile=${report}`,
  ),
);
const built = [
  step('Build with an address for each page', () =>
    run('ng', 'build', '--configuration=development', '--progress=false'),
  ),
  step('Build for the browser', () => run('ng', 'build', '--configuration=browser', '--progress=false')),
  step('Build for the phone', () => run('node', 'scripts/build-device.ts', 'device-settings.example.json')),
];
if (built.every(Boolean)) {
  tests('Flows in the browser', 'flows', (report) =>
    run(
      'vitest',
      'run',
      '--config=vitest.flows.config.ts',
      '--reporter=default',
      '--reporter=json',
      `--outputFile=${report}`,
    ),
  );
}

for (const text of errors) console.error(text);
if (faults.length) console.log(`\nNot in order:\n${faults.map((fault) => `  ${fault}`).join('\n')}`);
console.log(`\n${passed} passed, ${failed} failed`);
process.exit(failed ? 1 : 0);

function run(command: string, ...words: string[]): boolean {
  const { status, stderr } = spawnSync(command, words, {
    stdio: ['inherit', 'inherit', 'pipe'],
    encoding: 'utf8',
    maxBuffer: Infinity,
  });
  process.stderr.write(stderr);
  if (status !== 0) errors.push(stderr);
  return status === 0;
}

function step(name: string, check: () => boolean): boolean {
  console.log(`\n— ${name}`);
  const ok = check();
  if (ok) passed++;
  else fault(name);
  return ok;
}

/** Counts the tests of one run. A run that fails without a failed test counts as a failure, too. */
function tests(name: string, file: string, runTests: (report: string) => boolean): void {
  console.log(`\n— ${name}`);
  const report = `${reports}/${file}.json`;
  const ok = runTests(report);
  const result = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : undefined;
  passed += result?.numPassedTests ?? 0;
  failed += result?.numFailedTests ?? 0;
  if (!ok && !result?.numFailedTests) fault(name);
  else if (!ok) faults.push(name);
}

function fault(name: string): void {
  failed++;
  faults.push(name);
}
