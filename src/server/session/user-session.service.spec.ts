/*
 * Checks what becomes of a session when the phone's secure storage refuses to read, write or
 * delete. Each test starts without secrets or refusals, makes one method fail, and compares what
 * the running app knows with what is left after a restart.
 */
import { TestBed } from '@angular/core/testing';

import { type FakeServer } from '@/testing/fake-server';
import { startOnPhone } from '@/testing/start-on-phone';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { type FakePhone } from '../../../e2e/phone/fake-phone.ts';
import { UserSessionService } from './user-session.service';

describe('A session on a phone', () => {
  let phone: FakePhone;
  let server: FakeServer;

  beforeAll(async () => (phone = await startOnPhone()));
  beforeEach(async () => {
    phone.secrets.clear();
    phone.accept();
    server = (await emptyDevice()).answer('/Logout', { responseCode: '0' });
  });

  const sessions = () => TestBed.inject(UserSessionService);
  const userID = async () => (await sessions().loadSession())?.userID;
  const refuse = (method: string) => phone.refuse('SecureStorage', method);
  // A new injector loses the session held in memory but not what the phone has stored, as when the
  // app is closed and opened.
  const restart = () => {
    phone.accept();
    TestBed.resetTestingModule();
    TestBed.configureTestingModule({ providers: [server.provide()] });
  };

  it('is looked for again when the phone did not give it out', async () => {
    await signIn();
    restart();
    refuse('internalGetItem');
    // A failed read is kept as `undefined`, not `null`, so the next call reads again. Once 7 is
    // loaded, later refusals don't matter.
    expect([await userID(), await sessions().isLoggedIn()]).toEqual([undefined, false]);
    phone.accept();
    expect(await userID()).toBe(7);
    refuse('internalGetItem');
    expect(await userID()).toBe(7);
  });

  it('holds until the app is closed when the phone does not store it, or what became of it', async () => {
    refuse('internalSetItem');
    await signIn();
    expect(await userID()).toBe(7);
    restart();
    expect(await userID()).toBeUndefined();

    await signIn([], 8);
    refuse('internalSetItem');
    const session = (await sessions().loadSession())!;
    await sessions().continueSession(session, { apiLastUpdated: 5 });
    expect((await sessions().loadSession())?.apiLastUpdated).toBe(5);
    restart();
    // The 5 was only in memory; the stored session still has the 1 from signing in.
    expect((await sessions().loadSession())?.apiLastUpdated).toBe(1);
  });

  it.each(['internalGetItem', 'internalRemoveItem'])(
    'has ended with a sign-out in spite of a refused %s, until somebody signs on again',
    async (method) => {
      await signIn();
      refuse(method);
      await sessions().logout(true, null, true);
      expect(server.requestsTo('/Logout')).toMatchObject([{ LogoutRequest: { token: 'token of 7' } }]);
      expect(await userID()).toBeUndefined();
      restart();
      // Even if the secret is still there, the `signedOutKey` flag makes `readSession` return
      // `null`.
      expect(await userID()).toBeUndefined();

      // A user has signed on, but the phone couldn't store it.
      refuse('internalSetItem');
      // `store` clears the flag only after the session is saved. As saving fails here, the flag
      // stays, and user 7 can't come back after the restart.
      await signIn([], 8);
      restart();
      expect(await userID()).toBeUndefined();
      await signIn([], 8);
      restart();
      expect(await userID()).toBe(8);
    },
  );
});
