// Random histories of two phones and a server: `npm run simulate -- 20000` plays so many, `-- 41:41` a certain one.
import { spawn } from 'node:child_process';
import { availableParallelism } from 'node:os';

const [wanted = '1000'] = process.argv.slice(2);
const [first, last] = wanted.includes(':') ? wanted.split(':').map(Number) : [1, Number(wanted)];
const runners = Math.min(availableParallelism(), Math.ceil((last - first + 1) / 500));
const share = Math.ceil((last - first + 1) / runners);

const results = Array.from({ length: runners }, (_, runner) => {
  const start = first + runner * share;
  return play(start, Math.min(start + share - 1, last));
});
process.exit((await Promise.all(results)).every(Boolean) ? 0 : 1);

function play(start: number, end: number): Promise<boolean> {
  const test = spawn('ng', ['test', '--include', 'src/testing/simulation/simulation.spec.ts'], {
    env: { ...process.env, SIMULATE: `${start}:${end}` },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  let output = '';
  test.stdout.on('data', (text: Buffer) => (output += text.toString()));
  return new Promise((resolve) => {
    test.on('close', (code) => {
      console.log(code === 0 ? `Histories ${start} to ${end}: nothing lost` : output);
      resolve(code === 0);
    });
  });
}
