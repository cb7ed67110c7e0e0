import { TestBed } from '@angular/core/testing';

import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';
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

  let timestamp = 1;
  server.answer<{ channels: string[]; updatedSinceDate: number | null }>(
    '/v2/Feed/List',
    ({ channels, updatedSinceDate }) => ({
      // The first time, the line breaks before the new channel has come.
      responseCode: ++timestamp === 3 ? '-5' : '0',
      timestamp,
      feeds: channels.includes('PESTS') ? { PESTS: { data: updatedSinceDate ?? 'all' } } : {},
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
  expect(asked).toEqual([
    [1, 'TORV_PADDOCKS'],
    [null, 'PESTS'],
    [2, 'TORV_PADDOCKS'],
    [null, 'PESTS'],
    [4, 'TORV_PADDOCKS', 'PESTS'],
  ]);
  expect(received).toEqual(['all', 4]);
});
