// How the app feels on a cheap phone with a large farm, in multiples of what the machine takes for the least that must
// be done: `npm run bench`, or `npm run bench 15` for more turns on a busy machine.
import { type AddressInfo } from 'node:net';

import {
  type Figures,
  measureMemory,
  measureSignOnAfar,
  openPhoneAfterYears,
  takeTurn,
  type Turn,
} from '../bench/measures.ts';
import { startRecordServer } from '../dev-server/main.ts';
import { closeBrowser } from '../e2e/app.ts';
import { serveFolder } from './static-server.ts';
import { run } from './tools.ts';

/**
 * The aim is printed beside the measured ratio and compared with nothing, so a missed one doesn't
 * fail the run. The type of `rows` demands a row for each figure.
 */
type Row = [what: string, baseline: string, unit: string, aim: number];
const rows: Record<keyof Figures, Row> = {
  opening: ['Open the app, to the drawn diary', 'an empty page', 'ms', 2.5],
  openingAfterYears: ['The same after nine years', 'after three', 'ms', 1.1],
  list: ['Open the treatments', 'read, parse, an empty page', 'ms', 1.5],
  report: ['Open a report on the treatments', 'the same', 'ms', 1.5],
  saving: ['Save a treatment offline', 'read, parse, write', 'ms', 2],
  download: ['Store the first download', 'parse, store its text', 'ms', 2],
  signOn: ['Sign in at 1.5 Mbit/s', 'the line alone', 's', 1.2],
  tap: ['The slowest tap after nine years', 'what is felt as at once', 'ms', 1],
  memory: ['Memory after 100 pages', 'before them', 'MB', 1.1],
  bytes: ['Loaded for the first screen', 'an empty page', 'KB', 1.8],
};

for (const configuration of ['browser', 'baseline']) {
  if (!run('ng', 'build', '--configuration', configuration, '--progress=false')) process.exit(1);
}
const records = await startRecordServer({ port: 0 });
/**
 * Port 0 lets the system choose a free one, which is why the address is read from the listening
 * server.
 */
const site = await serveFolder('dist/baseline', 0);
const baselineAddress = `http://localhost:${(site.address() as AddressInfo).port}/`;

const phoneAfterYears = await openPhoneAfterYears(records);

const turns: Turn[] = [];
const planned = Number(process.argv[2] ?? 7);
while (turns.length < planned) {
  console.log(`Turn ${turns.length + 1} of ${planned} …`);
  turns.push(await takeTurn(records, phoneAfterYears, baselineAddress));
}
console.log('100 pages …');
turns.push(await measureMemory(records));
console.log('A poor line …');
turns.push(await measureSignOnAfar(records));
await closeBrowser();
site.close();
await records.stop();

const tours = turns.flatMap(({ taps }) => (taps ? [taps] : []));
/**
 * Gives each tap its median over all tours, the slowest first. Taps are matched by their place, so
 * every tour must hold the same ones in the same order; the names come from the first.
 */
const slowest = (what: 'held' | 'waited') =>
  tours[0]
    .map(({ name }, place) => ({ name, time: median(tours.map((taps) => taps[place][what])) }))
    .sort((one, other) => other.time - one.time);
// Added once the tours are over, as the slowest tap is known only from all of them. The baseline
// is a fixed 100 ms, so 80 ms shows as 0.80 × against an aim of 1.
turns.push({ app: { tap: slowest('held')[0].time }, baseline: { tap: 100 } });

console.log(line('', 'app', 'baseline', '', '', 'aim'));
for (const [name, [what, baselineWork, unit, aim]] of Object.entries(rows) as [keyof Figures, Row][]) {
  // A turn may hold just some figures; those it lacks add nothing to the median. The ratio is
  // taken between the two medians, not turn by turn.
  const [app, baseline] = (['app', 'baseline'] as const).map((side) =>
    median(turns.flatMap((turn) => turn[side][name] ?? [])),
  );
  const size = (value: number) => `${value.toFixed(0)} ${unit}`;
  console.log(
    line(what, size(app), size(baseline), baselineWork, `${(app / baseline).toFixed(2)} ×`, `${aim} ×`),
  );
}
for (const [what, until] of [
  ['held', 'the screen moves'],
  ['waited', 'what they were for is there'],
] as const) {
  const taps = slowest(what).slice(0, 5);
  const told = taps.map(({ name, time }) => `${name} (${time.toFixed(0)} ms)`);
  console.log(`The slowest taps of bench/tour.ts until ${until}: ${told.join(', ')}`);
}

function line(what: string, app: string, baseline: string, baselineWork: string, times: string, aim: string) {
  const [first, second] = [what.padEnd(34), baselineWork.padEnd(28)];
  return `${first}${app.padStart(8)}${baseline.padStart(9)}  ${second}${times.padStart(7)}${aim.padStart(7)}`;
}

/**
 * Sorts the array it is given, so callers pass a fresh one. Of an even number it takes the upper
 * middle value: 1, 2, 3, 4 gives 3.
 */
function median(values: number[]): number {
  return values.sort((one, other) => one - other)[Math.floor(values.length / 2)];
}
