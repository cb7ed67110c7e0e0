// The app with live reload while it is being written, with the development record server behind it.
import { spawn } from 'node:child_process';

import { startRecordServer } from '../dev-server/main.ts';

const records = await startRecordServer();
console.log(records.signIns);
spawn('ng', ['serve', '--port', process.env.PORT ?? '8100', ...process.argv.slice(2)], {
  stdio: 'inherit',
}).on('exit', (code) => process.exit(code ?? 0));
