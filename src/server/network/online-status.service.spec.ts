import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { HttpService } from '@/server/transport/http.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type OnlineStatus, OnlineStatusService } from './online-status.service';

it('finds out that the phone is full before anything is saved', async () => {
  (await emptyDevice()).offline = true;
  await signIn();
  const storage = TestBed.inject(SessionStorageService);
  vi.spyOn(storage, 'changeValues').mockImplementationOnce(async () => {
    storage.canWrite = false;
    throw new AppError();
  });
  const heard: boolean[] = [];
  TestBed.inject(EventService).subscribe('onlineStatus:updated', ({ isPhoneFull }) =>
    heard.push(isPhoneFull),
  );
  TestBed.inject(OnlineStatusService);
  await vi.waitFor(() => expect(heard).toEqual([true]));
});

it('tells the screens what waits, what was refused, and when all is sent', async () => {
  let refuses = false;
  const server = (await emptyDevice())
    .answer('/v2/Feed/List', { responseCode: '0', timestamp: 1 })
    .answer('/v2/Feed/Post', ({ payloads: [{ method }] }: { payloads: FeedPostPayload[] }) =>
      refuses
        ? { responseCode: '-99' }
        : { responseCode: '0', payload: [{ successful: true, result: method }] },
    );
  await signIn();
  TestBed.inject(OnlineStatusService);
  const eventService = TestBed.inject(EventService);
  let status: OnlineStatus | undefined;
  eventService.subscribe('onlineStatus:updated', (latest) => (status = latest));
  const shows = (expected: Partial<OnlineStatus>) =>
    vi.waitFor(() => expect(status).toEqual({ isPhoneFull: false, ...expected }));
  const save = () =>
    TestBed.inject(FarmService)
      .save(
        'drenchTreatments',
        asNew({
          externalGUID: 'D',
          active: true,
          farm: { idFarmLogical: 100 },
        } as DrenchTreatment),
      )
      .catch(() => undefined);

  eventService.publish('syncError:updated', true);
  await shows({ isOnline: true, hasQueuedChanges: false, hasSyncError: false });

  server.trouble('/v2/Feed/Post', 'silent');
  await save();
  await shows({ isOnline: false, hasQueuedChanges: true, hasSyncError: false });

  TestBed.inject(HttpService).clearRecentError();
  refuses = true;
  await save();
  await shows({ isOnline: true, hasQueuedChanges: true, hasSyncError: true });

  refuses = false;
  eventService.publish('network:connected', true);
  await shows({ isOnline: true, hasQueuedChanges: false, hasSyncError: false });
});
