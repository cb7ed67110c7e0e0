// The app as a person uses it: built for production, with the development record server behind it.
import { startRecordServer } from '../dev-server/main.ts';
import { serveFolder } from './static-server.ts';
import { appAddress, run } from './tools.ts';

const port = Number(process.env.PORT ?? 8100);

const records = await startRecordServer();
await serveFolder('dist/browser', port);
if (!run('ng', 'build', '--configuration', 'browser', '--progress=false')) process.exit(1);
console.log(`\nVantelle is at ${appAddress(port, records)}\n\n${records.signIns}\n\nCtrl+C stops it.`);
