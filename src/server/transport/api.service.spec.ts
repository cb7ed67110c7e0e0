import { TestBed } from '@angular/core/testing';

import { Clock } from '@/core/dates/clock';
import { AppError } from '@/core/errors/app-error';
import { FakeServer } from '@/testing/fake-server';

import { ApiService } from './api.service';
import { HttpService } from './http.service';

const minutes = 60_000;
let server: FakeServer;
let api: ApiService;

beforeEach(() => {
  server = new FakeServer();
  TestBed.configureTestingModule({ providers: [server.provide()] });
  api = TestBed.inject(ApiService);
});

const sender = { clientType: 'TORV_QL_APP' };
const treatment = { channel: 'PADDOCKS', method: { name: 'upsert', object: {}, returnTargetObject: true } };

it.each<[string, (api: ApiService) => Promise<unknown>, object, number, number?]>([
  [
    '/Logon',
    (api) => api.logon('kim', 'secret'),
    {
      logonRequest: {
        interfaceVersion: 1,
        isRememberMeSelected: true,
        userName: 'kim',
        password: 'secret',
        ...sender,
      },
    },
    30_000,
  ],
  [
    '/LogonWithOneTimePassword',
    (api) => api.logonWithOneTimePassword('123456'),
    { logonRequest: { interfaceVersion: 1, isRememberMeSelected: true, otp: '123456', ...sender } },
    30_000,
  ],
  [
    '/Logout',
    (api) => api.logout('t'),
    { LogoutRequest: { token: 't', interfaceVersion: 1, ...sender } },
    10_000,
  ],
  [
    '/FeedbackSubmit',
    (api) => api.feedbackSubmit('t', 'Well done'),
    { FeedbackSubmit: { token: 't', interfaceVersion: '1', feedbackText: 'Well done', ...sender } },
    10_000,
  ],
  [
    '/v2/Feed/List',
    (api) => api.feedList('t', 1700, ['TORV_PLANTS'], [], [5000]),
    {
      token: 't',
      interfaceVersion: '2',
      updatedSinceDate: 1700,
      channels: ['TORV_PLANTS'],
      filters: [],
      ...sender,
    },
    5000,
  ],
  ['/v2/Feed/List', (api) => api.feedList('t', 1700, [], []), { updatedSinceDate: 1700 }, 600_000, 15_000],
  ['/v2/Feed/List', (api) => api.feedList('t', null, [], []), { updatedSinceDate: null }, 600_000, 30_000],
  [
    '/v2/RegisterDevice',
    (api) => api.registerDevice('t', 'apple', ['HYGIENE_CHECK'], 'firebase'),
    {
      registrationID: 'apple',
      fcmRegistrationID: 'firebase',
      notificationTypes: ['HYGIENE_CHECK'],
      ...sender,
    },
    10_000,
  ],
  [
    '/v2/Feed/Post',
    (api) => api.feedPost('t', [treatment]),
    { token: 't', payloads: [treatment], ...sender },
    5_000,
  ],
  ['/v2/Feed/Post', (api) => api.feedPost('t', [treatment, treatment]), { interfaceVersion: '2' }, 10_000],
  [
    '/v2/RequestOneTimePassword',
    (api) => api.requestOneTimePassword('t'),
    { token: 't', interfaceVersion: '2', ...sender },
    10_000,
  ],
])('asks %s as the server expects it', async (path, ask, body, timeoutMs, silenceMs = timeoutMs) => {
  const answer = { responseCode: '-9', logonResult: { responseCode: '-3' } };
  server.answer(path, answer);
  expect(await ask(api)).toEqual(answer);
  expect(server.requests).toMatchObject([{ path, body, timeoutMs, silenceMs }]);
});

it('sends no user name with a one-time password', async () => {
  server.answer('/LogonWithOneTimePassword', { logonResult: { responseCode: '-3' } });
  await api.logonWithOneTimePassword('123456');
  const { logonRequest } = server.requests[0].body as { logonRequest: object };
  expect(Object.keys(logonRequest)).not.toEqual(expect.arrayContaining(['userName']));
  expect(Object.keys(logonRequest)).not.toEqual(expect.arrayContaining(['password']));
});

it.each<[string, (api: ApiService) => Promise<unknown>, unknown[]]>([
  [
    '/Logon',
    (api) => api.logon('kim', 'secret'),
    [null, {}, 'Down for maintenance', { responseCode: '-1' }, { logonResult: { responseCode: '0' } }],
  ],
  ['/v2/Feed/List', (api) => api.feedList('t', null, [], []), [{}, { responseCode: '0', timestamp: null }]],
  ['/v2/Feed/Post', (api) => api.feedPost('t', [treatment]), [null, {}]],
])('takes an answer of %s that says nothing for none', async (path, ask, answers) => {
  for (const answer of answers) {
    server.answer(path, () => answer);
    await expect(ask(api)).rejects.toMatchObject({ httpError: { reason: 'unreadable' } });
  }
  expect(TestBed.inject(HttpService).hasRecentError()).toBe(true);
});

it.each<[string, (api: ApiService) => Promise<unknown>]>([
  ['/Logout', (api) => api.logout('t')],
  ['/FeedbackSubmit', (api) => api.feedbackSubmit('t', 'Well done')],
  ['/v2/RegisterDevice', (api) => api.registerDevice('t', 'apple', [], 'firebase')],
])('takes any answer of %s for done', async (path, ask) => {
  for (const answer of [null, '']) {
    server.answer(path, () => answer);
    await expect(ask(api)).resolves.toEqual({});
  }
  expect(TestBed.inject(HttpService).hasRecentError()).toBe(false);
});

it('goes on online when the server can’t register the phone, or stumbles over a record', async () => {
  server.trouble('/v2/RegisterDevice', 'silent').trouble('/v2/Feed/Post', 'refused');
  await expect(api.registerDevice('t', 'apple', [], 'firebase')).rejects.toBeInstanceOf(AppError);
  await expect(api.feedPost('t', [treatment])).rejects.toBeInstanceOf(AppError);
  expect(TestBed.inject(HttpService).hasRecentError()).toBe(false);
});

it('counts as offline for ten minutes after a failure, whatever succeeds meanwhile', async () => {
  const http = TestBed.inject(HttpService);
  const time = vi.spyOn(TestBed.inject(Clock), 'time').mockReturnValue(0);
  server.answer('/Logout', {});
  expect(http.hasRecentError()).toBe(false);

  for (const trouble of ['unreachable', 'silent', 'refused', 'unreadable'] as const) {
    server.trouble('/Logout', trouble);
    const failure = await api.logout('t').catch((error: unknown) => error);
    expect(failure).toBeInstanceOf(AppError);
    expect((failure as AppError).httpError).toBeDefined();
    expect(http.hasRecentError()).toBe(true);
    http.clearRecentError();
    expect(http.hasRecentError()).toBe(false);
  }

  server.trouble('/Logout', 'refused');
  await api.logout('t').catch(() => undefined);
  time.mockReturnValue(10 * minutes - 1);
  await api.logout('t');
  expect(http.hasRecentError()).toBe(true);
  time.mockReturnValue(10 * minutes);
  expect(http.hasRecentError()).toBe(false);
  // The phone's clock was a day ahead, and was set right.
  time.mockReturnValue(-24 * 60 * minutes);
  expect(http.hasRecentError()).toBe(false);
});
