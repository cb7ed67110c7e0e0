/*
 * Starts the record server on a free port and checks what lies around its request handling: the
 * journal file across restarts, and HTTP methods, origins, headers and status codes. Naming port 0
 * also keeps a test away from the lasting journal, which is used only when no port is given. The
 * restart test carries one file, one token and one `since` through three servers that run one
 * after another; the other tests keep their changes in memory.
 */
import { appendFileSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { journalFile } from './journal-file.ts';
import { startRecordServer } from './main.ts';
import { ApiClient, signOn } from './api-client.ts';

const treatments = 'TORV_GENERIC_TREATMENTS';
const farm = 20518;
/**
 * Months count from 0, so this is 11 October 2026, 20:00 UTC. It is still Sunday there, but Monday
 * wherever clocks are at least four hours ahead.
 */
const monday = Date.UTC(2026, 9, 11, 20);
const day = 24 * 3_600_000;

it('goes on after a restart where it stopped, and the sample moves along with the calendar', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'records-'));
  const file = join(folder, 'data', 'journal.jsonl');
  const start = (time: number) =>
    startRecordServer({ port: 0, journal: journalFile(file), clock: { time: () => time } });

  const first = await start(monday);
  const before = await signOn(first.server, 'sam');
  await before.download(treatments);
  const animalKestrow = { farm: { idFarmLogical: farm }, animal: { animalCode: '9' } };
  await before.save(treatments, { externalGUID: 'one', active: true, animalKestrow });
  const since = before.since;
  await first.stop();
  // Half a line without a line break, as a server killed while writing leaves it. Reading must cut
  // it off, or `JSON.parse` would fail at the next start.
  appendFileSync(file, '{"what":"saved","channel":"TORV_GEN');

  // Each call is one more restart on the same file. The phone keeps its old token and `since`, so
  // signing on must have survived, too, and the answer holds only what is new to that phone.
  const news = async (time: number) => {
    const { server, stop } = await start(time);
    const phone = new ApiClient(server, before.token);
    phone.since = since;
    const data = (await phone.download(treatments))[treatments].data as Record<
      number,
      { animalTreatments: object }
    >;
    await stop();
    return Object.keys(data[farm].animalTreatments);
  };
  expect(await news(monday + 1)).toEqual(['one']);
  // The sample is built for the time of the start. One millisecond later nothing in it is news; a
  // day later more than 50 of the farm's records are, and the saved one must still be among them.
  const nextDay = await news(monday + day);
  expect(nextDay).toContain('one');
  expect(nextDay.length).toBeGreaterThan(50);
  rmSync(folder, { recursive: true });
});

it('changes nothing for a link, nor for a page of another web site', async () => {
  const { server, address, stop } = await startRecordServer({ port: 0 });
  const phone = await signOn(server, 'sam');
  // A path with a leading slash replaces the `/wexmoor-web` of the address, so a path below it has
  // to name it again.
  const ask = async (path: string, method: string, origin: string) =>
    (await fetch(new URL(path, address), { method, headers: { origin } })).status;
  const [app, elsewhere] = ['http://localhost:8100', 'https://example.com'];

  expect(await ask('/control/fresh', 'GET', app)).toBe(405);
  for (const method of ['POST', 'PUT']) expect(await ask('/control/fresh', method, elsewhere)).toBe(403);
  expect(await ask('/wexmoor-web/Logout', 'POST', elsewhere)).toBe(403);
  expect(await phone.download(treatments)).toHaveProperty(treatments);

  expect(await ask('/control/fresh', 'POST', app)).toBe(200);
  await expect(phone.download(treatments)).rejects.toThrow();
  await stop();
});

it('answers a browser from another port, and gives a document to who is signed in', async () => {
  const { server, address, stop } = await startRecordServer({ port: 0 });
  const { token } = await signOn(server, 'aroha');
  const get = (fileID: string, headers: Record<string, string>) =>
    fetch(`${address}/v2/salesforce/getPdf?fileID=${encodeURIComponent(fileID)}`, { headers });

  const preflight = await fetch(`${address}/Logon`, { method: 'OPTIONS' });
  expect(preflight.headers.get('access-control-allow-origin')).toBe('*');
  expect(preflight.headers.get('access-control-allow-headers')).toContain('content-type');

  const found = await get('doc/10234', { accept: 'application/pdf', token });
  expect(found.headers.get('content-type')).toBe('application/pdf');
  expect(await found.text()).toMatch(/^%PDF-/);
  expect((await get('doc/10234', {})).status).toBe(401);
  expect((await get('doc/lost', { token })).status).toBe(404);

  const login = { userName: 'sam', password: 'willow', interfaceVersion: 1 };
  const body = JSON.stringify({ logonRequest: { ...login, clientType: 'TORV_QL_APP', appVersion: '1' } });
  const signIn = () => fetch(`${address}/Logon`, { method: 'POST', body });
  // Without a `path` the trouble hits whichever request comes next, so nothing may be sent in
  // between. After one hit it is used up, and the second try gets its answer.
  server.makeTrouble({ what: 'lose-answer', times: 1 });
  await expect(signIn()).rejects.toThrow();
  expect(await (await signIn()).json()).toMatchObject({ logonResult: { responseCode: '0' } });
  await stop();
});
