/*
 * Tests three services that store figures for all farms at once, by feeding them downloads and
 * reading back what the app would show. A full download replaces what is stored, while an
 * incremental one is merged, and how far the merge goes differs from service to service. Stored
 * values and the current farm outlast a single call, so the steps within a test build on each
 * other and their order matters.
 */
import { TestBed } from '@angular/core/testing';

import { seasonOf } from '@/core/dates/seasons';
import { addDays, dayOf } from '@/core/dates/time';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { MpqDataService } from './mpq-data.service';
import { PlxService } from './plx.service';
import { TankerEtaService } from './tanker-eta.service';

beforeEach(() => emptyDevice());

it('knows the next arrival at each farm, however the news comes in', async () => {
  const service = TestBed.inject(TankerEtaService);
  // Gives the times as distances from `today`, so that the expected numbers are those passed to
  // `estimate`.
  const next = async () =>
    Object.fromEntries(
      [...(await service.loadNextTankerEtaMap())].map(([farm, time]) => [farm, time - today]),
    );
  const today = dayOf(Date.now());
  const estimate = (time: number) => ({ arrivalAtFarmNzt: today + time, arrivalAtSiteStatus: 'Estimated' });
  const actual = (time: number) => ({ arrivalAtFarmNzt: today + time, arrivalAtSiteStatus: 'Actual' });
  // An estimate without a time, which must not be taken for an arrival.
  const unknown = { arrivalAtFarmNzt: null as unknown as number, arrivalAtSiteStatus: 'Estimated' };
  expect(await next()).toEqual({});

  // Farm 1 has estimates 9 and 5, and the earlier one counts; its actual arrival at 3 is over.
  // Farm 2 has no estimate left, so it is missing from the result.
  await service.handleFeed(
    { 1: [null, estimate(9), actual(3), unknown, estimate(5)], 2: [actual(4)], 3: [estimate(6)] },
    'FULL',
  );
  expect(await next()).toEqual({ 1: 5, 3: 6 });
  // The new list replaces the whole list of farm 1, so 5 is gone and 9 is next. Farm 3 isn't named
  // and keeps its 6.
  await service.handleFeed({ 1: [actual(5), estimate(9)] }, 'INCREMENTAL');
  await service.handleFeed({}, 'INCREMENTAL');
  // A download without data changes nothing, even a full one.
  await service.handleFeed(null, 'FULL');
  expect(await next()).toEqual({ 1: 9, 3: 6 });
  // Farms 1 and 3 aren't in this full download, so they disappear.
  await service.handleFeed({ 2: [estimate(8)] }, 'FULL');
  expect(await next()).toEqual({ 2: 8 });
});

describe('Of two farms', () => {
  const [one, other] = [{ id: 1 }, { id: 2 }];
  // The services load figures for the current farm, so it has to be switched before each reading.
  const on = async (farm: typeof one) => {
    await TestBed.inject(FarmService).saveCurrentFarmSummary(farm);
  };
  beforeEach(() => signIn([one, other]));

  it('an update of the framework changes what it names, and keeps the other farm', async () => {
    const service = TestBed.inject(PlxService);
    const started = seasonOf(Date.now());
    const thisSeason = (coopStatus: string) => ({ seasonStartDate: started, coopStatus });
    // The moment just before this season's start lies in the season before.
    const lastSeason = { seasonStartDate: seasonOf(started - 1), coopStatus: 'Completed' };
    const shown = async (farm: typeof one) => {
      await on(farm);
      const info = await service.loadPlxDisplayInfo();
      return [info.lastSeason.coopStatus, info.thisSeason.coopStatus];
    };

    await service.handleFeed({ 1: { lastSeason, thisSeason: thisSeason('') }, 2: { lastSeason } }, 'FULL');
    // Names one season of farm 1. The other must survive, so the merge has to reach inside the
    // farm's entry instead of replacing it.
    await service.handleFeed({ 1: { thisSeason: thisSeason('Pending Verification') } }, 'INCREMENTAL');
    expect(await shown(one)).toEqual(['Completed', 'Pending Verification']);
    expect(await shown(other)).toEqual(['Completed', undefined]);
  });

  it('an update of the milk figures drops the farm that it does not name', async () => {
    const service = TestBed.inject(MpqDataService);
    const today = dayOf(Date.now());
    const litres = (thisSeason: number) => ({ litres: { thisSeason } });
    const shown = async (farm: typeof one) => {
      await on(farm);
      const { recentDays, farmId } = await service.loadKestrowDisplayInfo();
      // The farm's id, then a value for each column of the first group; without any recent days
      // the id stands alone.
      return [farmId, ...(recentDays[0]?.columns.map(({ value }) => value) ?? [])];
    };

    // Farm 2 is named but has no days, which gives three empty columns, unlike a farm that isn't
    // stored.
    await service.handleFeed({ 1: { days: { [addDays(today, -1)]: litres(7) } }, 2: { days: {} } }, 'FULL');
    expect(await shown(other)).toEqual([2, '...', '...', '...']);
    // The columns end with today: yesterday's 7 is kept beside the new 8, and farm 2, which isn't
    // named, is dropped.
    await service.handleFeed({ 1: { days: { [today]: litres(8) } } }, 'INCREMENTAL');
    expect(await shown(one)).toEqual([1, '...', '7', '8']);
    expect(await shown(other)).toEqual([2]);

    // The first versions of the app stored a list.
    const list = [{ farmId: 1, days: { [today]: litres(5) } }, { farmId: 2 }];
    // Written past the service, under the key that it reads for its channel.
    await TestBed.inject(SessionStorageService).saveValue('feed:MPQ_DATA:', list);
    expect(await shown(one)).toEqual([1, '...', '...', '5']);
    // The list is turned into a record by farm id before the merge, so today's 5 remains and
    // yesterday's 7 joins it.
    await service.handleFeed({ 1: { days: { [addDays(today, -1)]: litres(7) } } }, 'INCREMENTAL');
    expect(await shown(one)).toEqual([1, '...', '7', '5']);
    expect(await shown(other)).toEqual([2]);
  });
});
