/*
 * Talks to the record server inside the test process, without a port, and checks signing on, the
 * feed, saving and simulated trouble. Each test builds its own server with a memory journal, so
 * nothing carries over from one to the next. Phones are played by `ApiClient`, which keeps its
 * token between calls and gets only news after its first download. Where a phone's view isn't
 * enough, a test looks into the server with `records`.
 */
import { logon, signOn } from './api-client.ts';
import type { ServerRecord } from './record-kinds.ts';
import { createRecordServer, type RecordServerOptions } from './record-server.ts';
import type { Sample } from './sample/sample.ts';
import { users } from './sample/users.ts';

/**
 * 23:00 UTC on 3 March 2026, as months count from 0. That is noon on 4 March where clocks are 13
 * hours ahead.
 */
const noon = Date.UTC(2026, 2, 3, 23);
const treatments = 'TORV_GENERIC_TREATMENTS';

/** Two farms, nothing on them; the clock stands still unless a test moves it. */
function emptyServer(options: RecordServerOptions = {}) {
  const sample: Sample = {
    users,
    farms: [{ id: 10234, userFarmName: 'Totara Flat' }, { id: 20518 }],
    records: {},
    lists: { TORV_DISEASES: [{ name: 'Mastitis' }] },
    farmData: {},
    documents: {},
    clientSettings: {},
  };
  // The options come last, so a test can replace the clock or the sample. The users are those of
  // the real sample, which is why their names, passwords and ids work here.
  return createRecordServer({ clock: { time: () => noon }, sample, ...options });
}

function treatment(externalGUID: string, fields: ServerRecord = {}, farm = 10234): ServerRecord {
  return { externalGUID, active: true, animalKestrow: { farm: { idFarmLogical: farm } }, ...fields };
}

/** The treatments in a download, by identity. */
function treatmentsIn(feeds: Record<string, { data: unknown }>, farm = 10234): Record<string, ServerRecord> {
  const data = feeds[treatments]?.data as Record<string, { animalTreatments: Record<string, ServerRecord> }>;
  // Gives an empty map for a missing channel, a missing farm and a farm without records alike. A
  // test that must tell these apart has to look at the download itself.
  return data?.[farm]?.animalTreatments ?? {};
}

describe('signing on', () => {
  it.each([
    ['aroha', 'totara', '0', undefined],
    ['aroha', 'wrong', '-2', 'LOGIN_FAILED'],
    ['nobody', undefined, '-2', 'LOGIN_FAILED'],
    ['nina', 'later', '-2', 'LOGIN_FAILED_NOT_ACTIVATED'],
    ['otto', 'gate', '-2', 'LOGIN_FAILED_ACCESS_DENIED'],
    ['piri', 'none', '-3', 'LOGIN_FAILED_NO_FARMS'],
  ])('answers %s with password %s by code %s', async (userName, password, responseCode, errorID) => {
    const { logonResult } = await logon(emptyServer(), userName, password);
    // Only aroha gets in, so 501 is her id. A wrong password and an unknown name get the same
    // answer.
    expect(logonResult).toMatchObject(errorID ? { responseCode, errorID } : { responseCode, userID: 501 });
  });

  it('says why a token no longer counts', async () => {
    const server = emptyServer();
    const phone = await signOn(server, 'tane');
    const tried = () => phone.download(treatments).catch((error: Error) => error.message);

    // The reasons pile up, and the latest step decides the answer: the password stays changed when
    // access is refused, yet the refusal is named. Logging out works even with a token that no
    // longer counts, because `/Logout` doesn't ask for a valid one first.
    server.changeAccess('tane', { password: 'new' });
    expect(await tried()).toBe('TOKEN_INVALID_PASSWORD_CHANGED');
    server.changeAccess('tane', { refusal: 'LOGIN_FAILED_ACCESS_DENIED' });
    expect(await tried()).toBe('TOKEN_INVALID_ACCESS_DENIED');
    await server.handle('/Logout', {
      LogoutRequest: { token: phone.token, interfaceVersion: 1, clientType: 'TORV_QL_APP', appVersion: '1' },
    });
    expect(await tried()).toBe('TOKEN_INVALID');
  });

  it('takes a one-time password once, within five minutes', async () => {
    let now = noon;
    const server = emptyServer({ clock: { time: () => now } });
    const phone = await signOn(server, 'sam');
    // Requests a password, lets `wait` milliseconds pass and returns the sign-on as a function, so
    // that a test can send the same password twice.
    const enter = async (wait: number) => {
      const { otp } = (await phone.request('/v2/RequestOneTimePassword', {})) as { otp: string };
      now += wait;
      return () => {
        const logonRequest = { otp, interfaceVersion: 1, clientType: 'TORV_QL_APP', appVersion: '1' };
        return server.handle('/LogonWithOneTimePassword', { logonRequest });
      };
    };
    const refused = { logonResult: { responseCode: '-2', errorID: 'LOGIN_FAILED_OTP_TOKEN_ERROR' } };
    const inTime = await enter(60_000);
    expect(await inTime()).toMatchObject({ logonResult: { responseCode: '0', userID: 502 } });
    expect(await inTime()).toMatchObject(refused);
    // 301,000 ms is one second more than five minutes. This password was never used, so only its
    // age can be the reason.
    expect(await (await enter(301_000))()).toMatchObject(refused);
  });
});

describe('the feed', () => {
  // With a clock that stands still, changes can't be told apart by its time; the server has to
  // give each a higher timestamp of its own. Round 2 must bring `same` and `new 2`, but not `new
  // 1` again. The list of diseases never changes, so it is missing after the first download.
  it('brings each change of others in exactly the next download, even when the clock stands still', async () => {
    const server = emptyServer();
    const [aroha, tane] = [await signOn(server, 'aroha'), await signOn(server, 'tane')];
    const first = await aroha.download(treatments, 'TORV_DISEASES');
    expect(first[treatments]).toMatchObject({
      updateType: 'FULL',
      data: { 10234: { animalTreatments: {} } },
    });
    expect(first['TORV_DISEASES'].data).toEqual([{ name: 'Mastitis' }]);

    for (const round of [1, 2, 3]) {
      await tane.save(treatments, treatment('same', { round }));
      await tane.save(treatments, treatment(`new ${round}`));
      const news = await aroha.download(treatments, 'TORV_DISEASES');
      expect(news[treatments].updateType).toBe('INCREMENTAL');
      expect(Object.keys(treatmentsIn(news)).sort()).toEqual([`new ${round}`, 'same']);
      expect(treatmentsIn(news)['same']).toMatchObject({ round });
      expect(news['TORV_DISEASES']).toBeUndefined();
    }
    expect(await aroha.download(treatments)).toEqual({});
  });

  it('shows a user only their farms, and all of a farm that becomes theirs', async () => {
    const server = emptyServer();
    const [sam, tane] = [await signOn(server, 'sam'), await signOn(server, 'tane')];
    await sam.save(treatments, treatment('old', {}, 20518));
    expect(treatmentsIn(await tane.download(treatments), 20518)).toEqual({});

    // The record is older than tane's last download, so a feed of mere changes would leave it out.
    // A farm that is new to the user has to come whole.
    server.changeAccess('tane', { farms: [10234, 20518] });
    const news = await tane.download('FARMS_SUMMARY', treatments);
    expect(news['FARMS_SUMMARY'].data).toEqual([{ id: 10234, userFarmName: 'Totara Flat' }, { id: 20518 }]);
    expect(Object.keys(treatmentsIn(news, 20518))).toEqual(['old']);
  });
});

describe('saving', () => {
  it('takes any version of a record and gives its own copy back', async () => {
    const server = emptyServer();
    const phone = await signOn(server, 'aroha');
    const first = await phone.save(treatments, treatment('one', { id: null, updatedLocally: true }));
    const copy = first.result!.object!;
    // The server fills in `id` and `lastChanged`, and `updatedLocally` doesn't come back.
    expect(copy).toEqual({ ...treatment('one'), id: expect.any(Number), lastChanged: expect.any(Number) });

    // The answer was lost, so the phone sends what it had, without id and with an old stamp.
    const again = await phone.save(treatments, treatment('one', { lastChanged: 5, notes: 'later' }));
    expect(again.result!.object).toMatchObject({ id: copy['id'], notes: 'later' });
    expect(again.result!.object!['lastChanged']).toBeGreaterThan(copy['lastChanged'] as number);
    // The same `externalGUID` on the same farm means the same record, so sending it again replaces
    // it and adds no second one.
    expect(server.records(treatments, 10234)).toHaveLength(1);
  });

  it.each([
    ['no identity', treatments, { ...treatment('x'), externalGUID: undefined }],
    ['no farm', treatments, { externalGUID: 'x', active: true }],
    ['the farm of somebody else', treatments, treatment('x', {}, 20518)],
    ['a date in words', treatments, treatment('x', { treatmentStartDate: '2026-03-04' })],
    ['an unclear removal', treatments, treatment('x', { active: 'no' })],
    ['nothing', treatments, null],
    ['an unknown channel', 'TORV_UNKNOWN', treatment('x')],
  ])('refuses a record with %s, and the whole batch with it', async (_what, channel, malformed) => {
    const server = emptyServer();
    const phone = await signOn(server, 'aroha');
    expect(await phone.save(channel, malformed)).toEqual({ successful: false, error: expect.any(String) });
    // The good record goes first, so a server that stored records one by one before checking them
    // all would leave it behind.
    expect(await phone.save(channel, treatment('good'), malformed)).toMatchObject({ successful: false });
    expect(server.records(treatments, 10234)).toEqual([]);
  });
});

describe('trouble', () => {
  it.each([
    [{ what: 'error' }, { status: 500 }, 0],
    [{ what: 'lose-answer' }, { status: 'lost' }, 1],
    [{ what: 'silent' }, { status: 'silent' }, 0],
    [{ what: 'refuse' }, { message: 'SERVER_REFUSED' }, 0],
    [{ what: 'refuse-records' }, { successful: false }, 0],
    [{ what: 'refuse-records', identities: ['another'] }, { successful: true }, 1],
    [{ what: 'slow', delay: 20 }, { successful: true }, 1],
  ] as const)('%o hits one request and no more', async (trouble, outcome, stored) => {
    // Each row has the trouble, what the phone sees and how many records are stored after the
    // first try. A lost answer stores the record although the phone sees a failure.
    // `refuse-records` for `another` leaves `one` alone.
    const server = emptyServer();
    const phone = await signOn(server, 'aroha');
    server.makeTrouble({ ...trouble, path: '/v2/Feed/Post', times: 1 } as Parameters<
      typeof server.makeTrouble
    >[0]);
    // The trouble is tied to the path for posting, so this download neither suffers from it nor
    // uses up its one time.
    await phone.download(treatments);

    const outcomeSeen = await phone.save(treatments, treatment('one')).catch((failure: unknown) => failure);
    expect(outcomeSeen).toMatchObject(outcome);
    expect(server.records(treatments, 10234)).toHaveLength(stored);

    expect(await phone.save(treatments, treatment('one'))).toMatchObject({ successful: true });
    // Still one record, even where the first try had already stored it.
    expect(server.records(treatments, 10234)).toHaveLength(1);
  });
});

it('refuses a request without its envelope', async () => {
  // Name and password are right, and `logonRequest` is there. What fails is the check before
  // signing on: `clientType` and `appVersion` are missing, and `interfaceVersion` is the text '1'
  // where `/Logon` takes the number 1. Hence an error with status 400 and no `logonResult`.
  const body = { logonRequest: { userName: 'aroha', password: 'totara', interfaceVersion: '1' } };
  await expect(emptyServer().handle('/Logon', body)).rejects.toMatchObject({
    status: 400,
  });
});
