import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { kindOf } from '@/records/record-lists';
import { RecordStore } from '@/server/farm-data/record-store';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';
import { type Feed } from '@/server/transport/server-messages';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FeedHandler, feedHandlers } from './feed-handlers';
import { RefreshService } from './refresh.service';

it('brings all of a channel that earlier versions of the app didn’t keep, and of the others what has changed', async () => {
  const received: unknown[] = [];
  const pests: FeedHandler = {
    channel: 'PESTS',
    handleFeed: async (data) => void received.push(data),
  };
  const server = await emptyDevice();
  TestBed.configureTestingModule({ providers: [{ provide: feedHandlers, useValue: pests, multi: true }] });
  await signIn();
  await TestBed.inject(SessionStorageService).saveValue('feedStored', true);

  const begun = 1_000_000;
  let timestamp = begun;
  server.answer<{ channels: string[]; updatedSinceDate: number | null }>(
    '/v2/Feed/List',
    ({ channels, updatedSinceDate }) => ({
      // The first time, the line breaks before the new channel has come.
      responseCode: ++timestamp === begun + 2 ? '-5' : '0',
      timestamp,
      feeds: channels.includes('PESTS') ? { PESTS: { data: [updatedSinceDate ?? 'all'] } } : {},
    }),
  );
  for (let times = 0; times < 3; times++) {
    await TestBed.inject(RefreshService).refresh();
    TestBed.inject(HttpService).clearRecentError();
  }
  const asked = server.requestsTo('/v2/Feed/List').map(({ updatedSinceDate, channels }) => {
    const among = ['TORV_PADDOCKS', 'PESTS'].filter((channel) => (channels as string[]).includes(channel));
    return [updatedSinceDate, ...among];
  });
  // Some minutes come twice, in case that the server stored a change just while it answered.
  const since = (time: number) => begun + time - appConfig.feedListOverlap;
  expect(asked).toEqual([
    [1, 'TORV_PADDOCKS'],
    [null, 'PESTS'],
    [since(1), 'TORV_PADDOCKS'],
    [null, 'PESTS'],
    [since(3), 'TORV_PADDOCKS', 'PESTS'],
  ]);
  expect(received).toEqual([['all'], [since(3)]]);
});

describe('a server that says less than it should', () => {
  const paddocks = kindOf('paddocks');
  const stored = async () =>
    Object.keys(await TestBed.inject(RecordStore).loadRecords(paddocks, 100)).join(' ');
  const one = (updateType?: 'FULL'): Feed => ({
    data: { 100: { paddocks: { C: { externalGUID: 'C' } } } },
    updateType,
  });
  const withNull = { 100: { paddocks: { C: null } } };
  /** What comes of the paddocks with each refresh, and how they are asked for. */
  async function refreshWith(
    feeds: (Feed | null | undefined)[],
    storedBefore: unknown = true,
  ): Promise<string[]> {
    const server = await emptyDevice();
    await signIn();
    await TestBed.inject(SessionStorageService).saveValue('feedStored', storedBefore);
    const known = { A: { externalGUID: 'A' }, B: { externalGUID: 'B' } };
    await TestBed.inject(RecordStore).storeDownload(paddocks, 100, known, 'FULL', 0);
    const outcomes: string[] = [];
    for (const feed of feeds) {
      let how = 'not asked';
      server.answer<{ channels: string[]; updatedSinceDate: number | null }>('/v2/Feed/List', (asked) => {
        const isAsked = asked.channels.includes(paddocks.channel);
        if (isAsked) how = asked.updatedSinceDate ? 'changes' : 'all';
        return { responseCode: '0', timestamp: 9, feeds: isAsked ? { [paddocks.channel]: feed } : {} };
      });
      await TestBed.inject(RefreshService).refresh();
      outcomes.push(`${how}: ${await stored()}`);
    }
    return outcomes;
  }

  it.each([undefined, '', 'CHANGES'])('costs no records where changes come as %j', async (updateType) => {
    expect(await refreshWith([one(updateType as 'FULL')])).toEqual(['changes: A B C']);
  });

  it.each([
    ['has something', [null, one('FULL'), one()], ['changes: A B', 'all: C', 'changes: C']],
    ['has nothing', [null, { data: null }, {}], ['changes: A B', 'all: A B', 'changes: A B']],
    ['had a record', [{ data: withNull }, one('FULL'), one()], ['changes: A B', 'all: C', 'changes: C']],
    ['has none', [{ data: withNull }, { data: withNull }, {}], ['changes: A B', 'all: ', 'changes: ']],
    ['had said nonsense', [{ data: 'Busy' }, one('FULL')], ['changes: A B', 'all: C']],
  ])('is asked once more for all of what came as null, and %s', async (_what, feeds, outcomes) => {
    expect(await refreshWith(feeds)).toEqual(outcomes);
  });

  it.each([
    ['has something', [undefined, one('FULL'), one()], ['all: A B', 'all: C', 'changes: C']],
    ['has nothing', [undefined, undefined, undefined], ['all: A B', 'all: A B', 'changes: A B']],
    ['had a farm’s records', [{ data: { 100: null } }, one('FULL')], ['all: A B', 'all: C']],
  ])('is asked once more for what a first download lacks, and %s', async (_what, feeds, outcomes) => {
    expect(await refreshWith(feeds, [])).toEqual(outcomes);
  });

  it('is asked for the same changes again after null for all channels', async () => {
    const server = await emptyDevice();
    await signIn();
    await TestBed.inject(SessionStorageService).saveValue('feedStored', true);
    const timestamp = 1_000_000;
    for (const feeds of [{}, null, {}, {}]) {
      server.answer('/v2/Feed/List', {
        responseCode: '0',
        timestamp: feeds ? timestamp : 2 * timestamp,
        feeds,
      });
      expect(await TestBed.inject(RefreshService).refresh()).toBe(true);
    }
    const asked = server.requestsTo('/v2/Feed/List').map(({ updatedSinceDate }) => updatedSinceDate);
    expect(new Set(asked.filter((since) => since).slice(1))).toEqual(
      new Set([timestamp - appConfig.feedListOverlap]),
    );
  });

  it('is asked for everything until all of it has come when the user may see another farm', async () => {
    let server = await emptyDevice();
    await signIn([{ id: 100 }]);
    await TestBed.inject(SessionStorageService).saveValue('feedStored', true);
    const feeds = { FARMS_SUMMARY: { data: [{ id: 100 }, { id: 200 }] }, [paddocks.channel]: one() };
    const asked: string[] = [];
    const refresh = async (isWholeLost: boolean) => {
      server.answer<{ channels: string[]; updatedSinceDate: number | null }>('/v2/Feed/List', (request) => {
        const isWhole = !request.updatedSinceDate;
        if (request.channels.includes(paddocks.channel)) asked.push(isWhole ? 'all' : 'changes');
        return isWhole && isWholeLost ? null : { responseCode: '0', timestamp: 9, feeds };
      });
      await TestBed.inject(RefreshService).refresh();
    };
    await refresh(true);

    // The app starts again.
    TestBed.resetTestingModule();
    server = new FakeServer();
    TestBed.configureTestingModule({ providers: [server.provide()] });
    await refresh(true);
    await refresh(false);
    await refresh(false);
    expect(asked.join()).toBe('changes,all,changes,all,changes,all,changes');
  });
});
