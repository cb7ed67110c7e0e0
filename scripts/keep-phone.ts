// Keeps a phone as this version of the app leaves it, in src/testing/phones: `npm run keep-phone`, once for each release.
// From then on, every test run opens it.
import { run } from './tools.ts';

const folder = 'src/testing/phones';
process.env.KEEP_PHONE = 'yes';
const isKept =
  run('ng', 'test', `--include=${folder}`, '--progress=false') &&
  run('prettier', '--write', '--log-level=warn', folder);
process.exit(isKept ? 0 : 1);
