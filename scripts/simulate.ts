// Random histories of two phones and a server: `npm run simulate -- 20000` plays so many, `-- 41:41` a certain one.
// `-- three 20000` plays them with three phones, `-- seasons 20` whole seasons on a farm. What was broken is listed in
// the end.
import { spawn } from 'node:child_process';
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { availableParallelism } from 'node:os';

import type { FoundFault } from '../src/testing/seeds.ts';

interface Report {
  testResults: { assertionResults: { meta: { found?: FoundFault[] } }[] }[];
}

const plays = {
  histories: {
    spec: 'simulation/simulation',
    phones: 2,
    usually: '1000',
    atLeast: 500,
    good: 'nothing lost',
  },
  three: { spec: 'simulation/simulation', phones: 3, usually: '1000', atLeast: 500, good: 'nothing lost' },
  seasons: { spec: 'season/season', phones: 2, usually: '8', atLeast: 1, good: 'all screens agree' },
};

/** With frequent garbage collection, a runner takes half the memory, and is as fast. */
const tidy = '--max-semi-space-size=4 --max-old-space-size=2000';

const words = process.argv.slice(2);
const what = words[0] in plays ? (words[0] as keyof typeof plays) : 'histories';
const { spec, phones, usually, atLeast, good } = plays[what];
const [wanted = usually] = words.filter((word) => word !== what);
const [first, last] = wanted.includes(':') ? wanted.split(':').map(Number) : [1, Number(wanted)];
const count = last - first + 1;
const share = Math.max(atLeast, Math.ceil(count / availableParallelism()));

const runs = Array.from({ length: Math.ceil(count / share) }, (_, runner) => {
  const start = first + runner * share;
  return play(start, Math.min(start + share - 1, last));
});
const found = await Promise.all(runs);
const kinds = Map.groupBy(
  found.flatMap((faults) => faults ?? []),
  (fault) => fault.what,
);
for (const faults of [...kinds.values()].sort((one, other) => other.length - one.length)) list(faults);
process.exit(found.every((faults) => faults?.length === 0) ? 0 : 1);

/** Returns the faults; `undefined` if the run itself has failed. */
function play(start: number, end: number): Promise<FoundFault[] | undefined> {
  const report = `.cache/simulate-${process.pid}-${start}.json`;
  const reporters = ['--reporters=default', '--reporters=json', `--output-file=${report}`];
  const test = spawn('ng', ['test', '--include', `src/testing/${spec}.spec.ts`, ...reporters], {
    env: { ...process.env, SIMULATE: `${start}:${end}`, PHONES: String(phones), NODE_OPTIONS: tidy },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let output = '';
  for (const stream of [test.stdout, test.stderr]) {
    stream.on('data', (text: Buffer) => (output += text.toString()));
  }
  return new Promise((resolve) => {
    test.on('close', () => {
      const faults = faultsIn(report);
      const result = faults?.length ? `${faults.length} broken` : good;
      console.log(`${what} ${start} to ${end}: ${faults ? result : `not played\n${output}`}`);
      resolve(faults);
    });
  });
}

function faultsIn(report: string): FoundFault[] | undefined {
  if (!existsSync(report)) return undefined;
  const { testResults } = JSON.parse(readFileSync(report, 'utf8')) as Report;
  rmSync(report);
  const tests = testResults.flatMap(({ assertionResults }) => assertionResults);
  return tests.find(({ meta }) => meta.found)?.meta.found;
}

/** Prints the faults of one kind, and the log of the shortest history. */
function list(faults: FoundFault[]) {
  const [simplest, ...others] = faults.sort((one, other) => one.story.length - other.story.length);
  const seeds = faults.map(({ seed }) => seed).sort((one, other) => one - other);
  console.log(`\n— ${simplest.what}\n${faults.length} of ${count}: ${seeds.join(', ')}`);
  for (const { seed, story } of others) console.log(`\n${seed}: ${story}`);
  console.log(`\n${simplest.seed}: ${simplest.story}\n\n${simplest.log ?? ''}`);
}
