// Random histories of two phones and a server: `npm run simulate -- 20000` plays so many, `-- 41:41` a certain one.
// `npm run simulate -- seasons 20` plays whole seasons on a farm instead.
import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';

const plays = {
  histories: { spec: 'simulation/simulation', usually: '1000', atLeast: 500, good: 'nothing lost' },
  seasons: { spec: 'season/season', usually: '8', atLeast: 1, good: 'all screens agree' },
};

const words = process.argv.slice(2);
const what = words[0] === 'seasons' ? 'seasons' : 'histories';
const { spec, usually, atLeast, good } = plays[what];
const [wanted = usually] = words.filter((word) => word !== what);
const [first, last] = wanted.includes(':') ? wanted.split(':').map(Number) : [1, Number(wanted)];
const count = last - first + 1;
const share = Math.max(atLeast, Math.ceil(count / availableParallelism()));

const results = Array.from({ length: Math.ceil(count / share) }, (_, runner) => {
  const start = first + runner * share;
  return play(start, Math.min(start + share - 1, last));
});
process.exit((await Promise.all(results)).every(Boolean) ? 0 : 1);

function play(start: number, end: number): Promise<boolean> {
  const test = spawn('ng', ['test', '--include', `src/testing/${spec}.spec.ts`], {
    env: { ...process.env, SIMULATE: `${start}:${end}` },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  let output = '';
  test.stdout.on('data', (text: Buffer) => (output += text.toString()));
  return new Promise((resolve) => {
    test.on('close', (code) => {
      console.log(code === 0 ? `${what} ${start} to ${end}: ${good}` : output);
      resolve(code === 0);
    });
  });
}
