// The app with live reload while it is being written, with the development record server behind it.
import { spawn } from 'node:child_process';

import { startRecordServer } from '../dev-server/main.ts';
import { appAddress } from './tools.ts';

const port = Number(process.env.PORT ?? 8100);

const records = await startRecordServer();
console.log(`Vantelle will be at ${appAddress(port, records)}\n\n${records.signIns}\n`);
const host = process.env.HOST ?? 'localhost';
spawn('ng', ['serve', '--host', host, '--port', String(port), ...process.argv.slice(2)], {
  stdio: 'inherit',
}).on('exit', (code) => process.exit(code ?? 0));
