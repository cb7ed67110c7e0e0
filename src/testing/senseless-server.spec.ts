import { inject, Injector } from '@angular/core';

import { type WayTo, wayTo } from '@/navigation/way-to';
import { type AnyRecord } from '@/records/feed-object-base';
import { kindOf } from '@/records/record-lists';
import { pageTable } from '@/shell/page-table';

import { identityOf, type ServerRecord } from '../../dev-server/record-kinds.ts';
import { RecordServer } from '../../dev-server/record-server.ts';
import { Chance } from '../../dev-server/sample/chance.ts';
import { pageSamples } from './development/page-samples';
import { farmTime } from './farm-time';
import { recordLike, savedLists } from './record-like';
import { ExpectedRecords } from './season/expected-records';
import { TestApp, stubBrowser } from './season/test-app';
import { Worker } from './season/worker';

/** Without these, nobody could tell which record is meant. */
const essential = /"(active|id|externalGUID|mhcRecordPK)":/;
const nonsense = [null, {}, [], 'Down for maintenance', { responseCode: '0' }, { payload: [null] }];

interface Answer {
  feeds?: object;
  payload?: { result?: object }[];
}

/** Does what it is asked for, but of the fields that it sends, one in twelve is null, empty or something else. */
class SenselessServer extends RecordServer {
  /** One answer in ten says nothing at all. */
  isConfused = false;
  isWell = false;
  private readonly chance = new Chance('senseless');

  override async handle(address: string, body: unknown): Promise<unknown> {
    const answer = (await super.handle(address, body)) as Answer;
    if (this.isWell) return answer;
    if (this.isConfused && this.isOneIn(10)) return this.chance.oneOf(nonsense);
    const { feeds, payload } = answer;
    return {
      ...answer,
      feeds: this.holed(feeds),
      payload: payload?.map((item) => ({ ...item, result: this.holed(item.result) })),
    };
  }

  private holed(value: unknown): unknown {
    if (Array.isArray(value)) return value.map((part) => this.holed(part));
    if (typeof value !== 'object' || !value) return value;
    const fields = Object.entries(value).map(([name, part]) => {
      const isKept = essential.test(JSON.stringify({ [name]: part })) || !this.isOneIn(12);
      return [name, isKept ? this.holed(part) : this.chance.oneOf([null, emptied(part)])];
    });
    return Object.fromEntries(fields);
  }

  private isOneIn(number: number): boolean {
    return this.chance.between(1, number) === 1;
  }
}

function emptied(value: unknown): unknown {
  if (Array.isArray(value)) return value.length % 2 ? '' : {};
  return typeof value === 'string' ? '' : typeof value === 'object' && value ? {} : null;
}

const farm = 10234;

it('opens all pages, and loses nothing that is entered, whatever the server answers', async () => {
  vi.useFakeTimers({ now: farmTime('2026-10-14 08:00'), toFake: ['Date'] });
  await stubBrowser();
  const time = () => Date.now();
  const server = new SenselessServer({ clock: { time } });
  const phone = new TestApp('aroha', server, time);
  await phone.start('totara');
  server.isConfused = true;

  /** For ten minutes after an answer that says nothing, the phone takes itself for offline. */
  const goOn = async (what: string) => {
    vi.setSystemTime(Date.now() + 660_000);
    await phone.wake();
    expect(phone.alerts, what).toEqual([]);
  };

  const samples: Partial<Record<string, () => unknown>> = pageSamples(phone.run(() => inject(Injector)));
  for (const name of Object.keys(pageTable)) {
    const params = (await samples[name]?.()) ?? {};
    const page = await phone.open([name, params] as unknown as WayTo);
    const tap = async (selector: string, and?: () => Promise<void>) => {
      for (const part of page.element.querySelectorAll<HTMLElement>(selector)) {
        part.click();
        await phone.settle();
        await and?.();
      }
    };
    const unfold = () => tap('button[aria-expanded=false]');
    await unfold();
    await tap('[role=tab]', unfold);
    await goOn(name);
    page.close();
  }

  const worker = new Worker(phone, new Chance('worker'), new ExpectedRecords());
  const entered = new Map<string, AnyRecord>();
  for (const name of savedLists) {
    const { channel } = kindOf(name);
    const record = recordLike(server.records(channel, farm)[0], name);
    entered.set(channel, structuredClone(record));
    await worker.save(
      {
        of: { listName: name, detailPage: () => wayTo('AboutPage', {}) },
        create: () => record,
        fieldNames: [],
        ifRefused: ['fepActions', 'animalTreatments'].includes(name) ? 'drop' : 'keep',
      },
      {},
    );
    await goOn(name);
  }

  server.isWell = true;
  for (const time of ['first', 'second']) await goOn(`the ${time} refresh from a server that is well`);
  for (const [channel, record] of entered) {
    const identity = identityOf(channel, record as ServerRecord);
    const received = server.records(channel, farm).find((one) => identityOf(channel, one) === identity);
    expect(received, channel).toMatchObject(record);
  }
  phone.end();
}, 180_000);
