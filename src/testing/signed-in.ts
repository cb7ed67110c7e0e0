import { TestBed } from '@angular/core/testing';
import { deleteDB } from 'idb';

import { type FarmSummary } from '@/records/farm-summary';
import { feedKeys } from '@/records/feed-keys';
import { type AnyRecord } from '@/records/feed-object-base';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FeedPostPayload } from '@/server/transport/server-messages';

import { FakeServer } from './fake-server';

/**
 * Empties the device, and puts a server at the other end: one that takes every record and never has news, when none is
 * given.
 */
export async function emptyDevice(
  server = new FakeServer()
    .answer('/v2/Feed/Post', takeRecords())
    .answer('/v2/Feed/List', { responseCode: '0', timestamp: 1, feeds: {} }),
): Promise<FakeServer> {
  await deleteDB('TORV');
  localStorage.clear();
  TestBed.configureTestingModule({ providers: [server.provide()] });
  return server;
}

/** Signs a user on, without a download, who may see these farms. */
export async function signIn(farms: FarmSummary[] = [{ id: 100 }], userID = 7): Promise<void> {
  await TestBed.inject(UserSessionService).updateSession({
    apiLastUpdated: 1,
    localLastUpdated: 1,
    userName: 'kim',
    userID,
    token: `token of ${userID}`,
  });
  await TestBed.inject(SessionStorageService).saveValue(feedKeys.FARMS_SUMMARY, farms);
}

/** Gives records an id and the stamp of their last change, as the record server does. */
function takeRecords() {
  let stamp = 0;
  const take = (record: AnyRecord) => {
    stamp++;
    const copy = { ...record, id: record.id ?? stamp, lastChanged: stamp };
    delete copy.updatedLocally;
    return copy;
  };
  return ({ payloads }: { payloads: FeedPostPayload[] }) => ({
    responseCode: '0',
    payload: payloads.map(({ method: { object, objects } }) => ({
      successful: true,
      result: objects ? { objects: objects.map(take) } : { object: take(object as AnyRecord) },
    })),
  });
}
