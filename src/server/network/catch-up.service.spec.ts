import { type MockInstance } from 'vitest';
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';
import { HttpService } from '@/server/transport/http.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { CatchUpService } from './catch-up.service';
import { type OnlineStatus } from './online-status.service';

const tenMinutes = 600_000;

describe('What a failed request has left behind', () => {
  let server: FakeServer;
  let refresh: MockInstance<RefreshService['refresh']>;
  let status: Partial<OnlineStatus>;

  beforeEach(async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
    server = await emptyDevice();
    server.answer('/v2/Feed/List', { responseCode: '0', timestamp: 1 });
    await signIn();
    refresh = vi.spyOn(TestBed.inject(RefreshService), 'refresh');
    TestBed.inject(CatchUpService).initialize();
    // An event of the previous test's app may still come, and must not count here.
    const ownStatus = (status = {});
    TestBed.inject(EventService).subscribe('onlineStatus:updated', (latest) =>
      Object.assign(ownStatus, latest),
    );
  });
  afterEach(() => vi.useRealTimers());

  const save = async (externalGUID: string) => {
    const drench = { externalGUID, active: true, farm: { idFarmLogical: 100 } } as DrenchTreatment;
    await TestBed.inject(FarmService)
      .save('drenchTreatments', asNew(drench))
      .catch(() => undefined);
  };
  const sent = () =>
    server
      .requestsTo('/v2/Feed/Post')
      .flatMap(({ payloads }) => payloads as FeedPostPayload[])
      .map(({ method }) => (method.object as DrenchTreatment).externalGUID);
  const pass = (time: number) => vi.advanceTimersByTimeAsync(time);
  const ended = () => refresh.mock.settledResults.filter(({ type }) => type === 'fulfilled');
  const tries = (count: number) => vi.waitFor(() => expect(ended()).toHaveLength(count));

  it('is sent after ten minutes, once', async () => {
    server.trouble('/v2/Feed/Post', 'silent');
    await save('A');
    await save('B');
    await pass(tenMinutes - 1000);
    expect(refresh).not.toHaveBeenCalled();
    await pass(1000);
    await vi.waitFor(() => expect(sent().sort()).toEqual(['A', 'B']));
    await vi.waitFor(() => expect(status).toMatchObject({ isOnline: true, hasQueuedChanges: false }));
    await tries(1);
    await pass(10 * tenMinutes);
    expect(refresh).toHaveBeenCalledOnce();
  });

  it('is sent after ten minutes also if the server had a fault when it was saved, and just after that', async () => {
    server.trouble('/v2/Feed/Post', 'refused').trouble('/v2/Feed/List', 'refused');
    await save('A');
    await pass(2000);
    await tries(1);
    expect(await TestBed.inject(FarmService).hasQueuedChanges()).toBe(true);
    await pass(tenMinutes);
    await tries(2);
    expect(await TestBed.inject(FarmService).hasQueuedChanges()).toBe(false);
  });

  it('is tried again only when something else has happened since the try after ten minutes', async () => {
    server.offline = true;
    await save('A');
    await pass(tenMinutes);
    await tries(1);
    await vi.waitFor(() => expect(status).toMatchObject({ isOnline: false, hasQueuedChanges: true }));
    await pass(10 * tenMinutes);
    expect(refresh).toHaveBeenCalledOnce();

    await save('B');
    await pass(tenMinutes);
    await tries(2);
  });

  it('goes with the next record that gets through, but not with what the server refuses', async () => {
    server.trouble('/v2/Feed/Post', 'silent');
    await save('A');
    TestBed.inject(HttpService).clearRecentError();
    await save('B');
    await pass(2000);
    await vi.waitFor(() => expect(sent()).toEqual(['B', 'A']));
    await tries(1);

    server.answer('/v2/Feed/Post', { responseCode: '0', payload: [{ successful: false }] });
    await save('C');
    await save('D');
    await pass(10 * tenMinutes);
    expect(refresh).toHaveBeenCalledOnce();
  });
});
