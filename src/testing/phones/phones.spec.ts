/*
 * Checks that the app can open phones that were kept as JSON files, and also a phone used just
 * now. useToday makes that last one before any case runs: it uses a phone, reads its contents and
 * opens it again to see what it shows. Each case then fills the shared phone with kept contents,
 * opens it at the kept time and compares. The helpers at the end find records in stored data and
 * name those that got lost.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { type Moment } from '@/core/dates/time';
import { type AnyRecord } from '@/records/feed-object-base';
import { type RecordListName, recordLists } from '@/records/record-lists';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';

import { createRecordServer } from '../../../dev-server/record-server.ts';
import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { version } from '../../../package.json';
import { FakeServer } from '../fake-server';
import { startOnPhone } from '../start-on-phone';
import { emptyDevice } from '../signed-in';
import { nowIs } from '../treatments';
import { coOperative } from './co-operative';
import { contentsOf, fill, type PhoneContents } from './contents';
import { lookAround, openPhone } from './open-phone';
import { usePhone } from './use-phone';

/** A phone as a version of the app has left it. */
interface KeptPhone {
  opened: Moment;
  /** What its owner saw then. */
  seen: Awaited<ReturnType<typeof lookAround>>;
  keeps: PhoneContents;
}

interface Node {
  env: Record<string, string | undefined>;
  getBuiltinModule(name: 'node:fs'): {
    readdirSync(folder: string): string[];
    readFileSync(file: string, encoding: 'utf8'): string;
    writeFileSync(file: string, text: string): void;
  };
}
const { env, getBuiltinModule } = (globalThis as unknown as { process: Node }).process;
const files = getBuiltinModule('node:fs');
const folder = 'src/testing/phones';
/**
 * Read while the tests are being collected, as describe.each needs its names then. A new JSON file
 * in the folder gets its cases without a change here.
 */
const earlier = files.readdirSync(folder).filter((name) => name.endsWith('.json'));

const names = Object.keys(recordLists) as RecordListName[];
let phone: FakePhone;
let today: KeptPhone;
beforeAll(async () => {
  phone = await startOnPhone('ios');
  today = await useToday();
});

describe.each([...earlier, 'today'])('a phone of %s', (name) => {
  let server: FakeServer;
  let kept: KeptPhone;

  beforeAll(() => {
    // today is still undefined when the cases are declared, so it is read here, after the outer
    // beforeAll has set it.
    kept = name === 'today' ? today : JSON.parse(files.readFileSync(`${folder}/${name}`, 'utf8'));
  });
  beforeEach(async () => {
    server = await emptyDevice();
    await fill(phone, kept.keeps);
    await openPhone(server, kept.opened);
  });

  it('opens as its owner left it, and names what is due', async () => {
    expect(await lookAround()).toMatchObject(kept.seen);
  });

  it('opens as well where values lie in its database, not texts', async () => {
    await fill(phone, kept.keeps, true);
    await openPhone(server, kept.opened);
    expect(await lookAround()).toMatchObject(kept.seen);
  });

  it('shows every record with all that was entered', async () => {
    const farmService = TestBed.inject(FarmService);
    const shown: AnyRecord[] = [];
    for (const { id } of (await farmService.loadFarmSummaries())!) {
      await farmService.selectFarmById(id);
      for (const list of names) shown.push(...(await farmService.load(list, { includeInactive: true })));
    }
    const records = recordsIn(kept.keeps.databases);
    // missingIn finds nothing missing from an empty list, so this makes sure that there was
    // something to compare.
    expect(records.length).toBeGreaterThan(30);
    expect(missingIn(shown, records)).toEqual([]);
  });

  it('sends what waits, also where the phone could not keep a copy of it', async () => {
    // Only the preferences are emptied, so what waits has to be found without them.
    await fill(phone, { ...kept.keeps, preferences: {} });
    await openPhone(server, kept.opened);
    const farmService = TestBed.inject(FarmService);
    await farmService.submitQueuedRecords();
    expect(await farmService.hasQueuedChanges()).toBe(false);
    const sent = server
      .requestsTo('/v2/Feed/Post')
      .flatMap(({ payloads }) => (payloads as FeedPostPayload[]).map(({ method }) => method.object));
    // A copy, since the loop below deletes fields and kept serves the other cases too.
    const records = recordsIn(structuredClone(kept.keeps.databases));
    const waiting = records.filter(({ updatedLocally }) => updatedLocally);
    expect(waiting).not.toEqual([]);
    for (const record of waiting) {
      // missingIn would otherwise demand these two fields in what was sent.
      delete record.updatedLocally;
      delete record.formerVersions;
    }
    expect(missingIn(sent, waiting)).toEqual([]);
  });

  it('downloads nothing again that it has', async () => {
    server.answer('/v2/Feed/List', { responseCode: '0', timestamp: kept.opened, feeds: {} });
    await TestBed.inject(RefreshService).refresh();
    // A channel that is new since then is asked for by itself, in full.
    const requests = server.requestsTo('/v2/Feed/List');
    // The last request with a date. A request without one, or with 0, is passed over.
    const { updatedSinceDate, channels } = requests.findLast((request) => request['updatedSinceDate'])!;
    expect(updatedSinceDate).toBe(kept.seen.session!.apiLastUpdated - appConfig.feedListOverlap);
    expect((channels as string[]).length).toBeGreaterThanOrEqual(36);
  });
});

it('is kept with something in every list (add one in use-phone.ts)', () => {
  // countRecords leaves out empty lists, so their names give undefined here and are reported.
  expect(names.filter((name) => !today.seen.records[100][name])).toEqual([]);
});

/** `npm run keep-phone` stores it under the version. */
async function useToday(): Promise<KeptPhone> {
  // Ids are counted, so they depend on the order of calls alone: the first ends in 000000000001.
  let made = 0;
  const randomUUID = () => `00000000-0000-4000-8000-${String(++made).padStart(12, '0')}` as const;
  vi.spyOn(crypto, 'randomUUID').mockImplementation(randomUUID);
  vi.stubGlobal('fetch', async () => new Response('%PDF-1.7'));
  phone.appVersion = version;
  // The server's clock stands still at this time, while the phone's starts from it and moves on.
  const { time } = nowIs('5 Jun 16:30');
  const server = new FakeServer(createRecordServer({ clock: { time: () => time }, sample: coOperative }));

  await emptyDevice();
  await openPhone(server, time);
  await usePhone(server);
  // Read before the app is opened again, since that opening may store something itself. What is
  // seen comes from the second opening, so it shows what was stored and not what the first had in
  // memory.
  const keeps = await contentsOf(phone);
  await openPhone(server, time);
  const kept = { opened: time, seen: await lookAround(), keeps };
  TestBed.resetTestingModule();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  // A file of the same version is overwritten.
  if (env['KEEP_PHONE']) files.writeFileSync(`${folder}/${version}.json`, JSON.stringify(kept));
  return kept;
}

/** Records that are missing or have lost a value. Bookkeeping of the phone is ignored. */
function missingIn(there: readonly unknown[], records: readonly AnyRecord[]): AnyRecord[] {
  return records.filter(({ entered: _, ...record }) => {
    // Every field but entered must be equal, and extra ones are allowed: a record with id 1 is
    // found in one with id 1 and notes, but not the other way round. Called directly, the matcher
    // answers with a boolean instead of throwing.
    const wanted = expect.objectContaining(record) as { asymmetricMatch(one: unknown): boolean };
    return !there.some((one) => wanted.asymmetricMatch(one));
  });
}

/** All records in `value`, at any depth: objects with `active`, or months of hygiene checks. */
function recordsIn(value: unknown): AnyRecord[] {
  if (typeof value !== 'object' || !value) return [];
  // The key alone decides, so a record whose active is false counts too. A record is not searched
  // further, so objects inside it are not taken for records of their own.
  if ('active' in value || 'mhcRecordPK' in value) return [value as AnyRecord];
  return Object.values(value).flatMap(recordsIn);
}
