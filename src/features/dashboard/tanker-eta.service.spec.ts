/*
 * Feeds the service full and incremental news in turn and checks the next arrivals after them;
 * each step builds on what the earlier ones stored.
 */
import { TestBed } from '@angular/core/testing';

import { emptyDevice } from '@/testing/signed-in';

import { TankerEtaService } from './tanker-eta.service';

it('knows the next arrival at each farm, however the news comes in', async () => {
  await emptyDevice();
  const service = TestBed.inject(TankerEtaService);
  const next = async () => Object.fromEntries(await service.loadNextTankerEtaMap());
  const estimate = (time: number) => ({ arrivalAtFarmNzt: time, arrivalAtSiteStatus: 'Estimated' });
  const actual = (time: number) => ({ arrivalAtFarmNzt: time, arrivalAtSiteStatus: 'Actual' });
  expect(await next()).toEqual({});

  // Farm 2 only has a tanker that has come, so it's absent from the result.
  await service.handleFeed(
    { 1: [estimate(9), actual(3), estimate(5)], 2: [actual(4)], 3: [estimate(6)] },
    'FULL',
  );
  expect(await next()).toEqual({ 1: 5, 3: 6 });
  // Replaces the entries of farm 1, so its old estimate of 5 is gone, and leaves farm 3 alone.
  await service.handleFeed({ 1: [actual(5), estimate(9)] }, 'INCREMENTAL');
  await service.handleFeed({}, 'INCREMENTAL');
  // `null` must not clear what is stored, even as a full feed.
  await service.handleFeed(null, 'FULL');
  expect(await next()).toEqual({ 1: 9, 3: 6 });
  // A full feed with content drops the farms it doesn't name.
  await service.handleFeed({ 2: [estimate(8)] }, 'FULL');
  expect(await next()).toEqual({ 2: 8 });
});
