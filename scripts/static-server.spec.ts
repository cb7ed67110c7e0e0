/*
 * Sends raw addresses over HTTP to both servers, each on a free port, and checks by the status
 * that they still answer after malformed ones.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { request } from 'node:http';
import { type AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { startRecordServer } from '../dev-server/main.ts';
import { serveFolder } from './static-server.ts';

/** Sends the address as it stands, as no browser would. */
const get = (port: string | number, path: string) =>
  new Promise<number | undefined>((resolve, reject) => {
    // The body is drained unread, which frees the connection; the status is enough.
    request({ port, path }, (answer) => resolve(answer.resume().statusCode))
      .on('error', reject)
      .end();
  });

it('outlives addresses that are none, and gives nothing from outside its folder', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'app-'));
  writeFileSync(join(folder, 'index.html'), 'the app');
  const site = await serveFolder(folder, 0);
  const { address, port } = site.address() as AddressInfo;
  expect(['127.0.0.1', '::1'], 'for this machine alone').toContain(address);
  // With the folder /tmp/app-x, the last one decodes to /../../tmp/app-x/index.html. Normalizing
  // drops the dots, and the rest is looked up beneath the folder, where no such file exists.
  for (const address of ['/%', '//', `/..%2f..${folder}/index.html`]) {
    expect(await get(port, address), address).toBe(404);
  }
  expect(await get(port, '/')).toBe(200);
  site.close();
  rmSync(folder, { recursive: true });
});

it('leaves the record server running too', async () => {
  const { address, stop } = await startRecordServer({ port: 0 });
  const { port } = new URL(address);
  expect(await get(port, '//')).toBe(400);
  expect(await get(port, '/%')).toBe(200);
  await stop();
});
