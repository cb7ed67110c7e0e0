// `npm run pictures` takes the README's pictures anew, always of the same summer's day on a sample farm.
import { mkdirSync } from 'node:fs';

import { startRecordServer } from '../dev-server/main.ts';
import { closeBrowser, openPhone } from '../e2e/app.ts';
import { screensOf } from '../e2e/screens.ts';
import { signIn } from '../e2e/sign-in.ts';
import { run } from './tools.ts';

const folder = 'docs/pictures';
/**
 * The server and the phone both take their time from here, so what is due on the screens doesn't
 * change with the day of the run.
 */
const now = new Date('2027-01-15T14:05+13:00');

if (!run('ng', 'build', '--configuration=browser', '--progress=false')) process.exit(1);
mkdirSync(folder, { recursive: true });
/**
 * Port 0 lets the system pick a free one, so a record server that is already running is no
 * obstacle.
 */
const records = await startRecordServer({ port: 0, clock: { time: () => now.getTime() } });
const app = await openPhone(records, { now, sharpness: 1 });
const { opened, press, row, sees } = screensOf(app);
const take = (name: string) => app.page.screenshot({ path: `${folder}/${name}.png`, animations: 'disabled' });

await signIn(app);
// Waiting for a text of the screen keeps the picture from being taken too early.
await sees('Animals to be Treated');
await take('diary');
await press(/Animals to be Treated/);
await row('112').open();
await opened('COW 112');
await take('cow');
await press('My Farm');
await press('Paddocks');
await sees('WITHHOLDING');
await take('paddocks');

await app.close();
await closeBrowser();
await records.stop();
