import { WholeApp } from '@/testing/whole-app';

import { createRecordServer } from '../../dev-server/record-server.ts';

describe('The app on a phone', () => {
  let app: WholeApp;
  beforeAll(async () => (app = await WholeApp.of(createRecordServer())));

  it.each(['start', 'resume'] as const)('does the rest of a %s beside what a link asks for', async (way) => {
    const { phone } = app;
    const link =
      'corvanevantelle://?destination=request-otp&targetApp=kestrow&originalLaunchQueryString=otp%3D1';
    phone.launchAddress = way === 'start' ? link : undefined;
    phone.calls.length = 0;
    await app.start();
    expect(phone.callsTo('ScreenOrientation', 'lock')).toHaveLength(1);
    if (way === 'resume') {
      phone.calls.length = 0;
      await phone.pause();
      await phone.openLink(link);
      await app.settled();
    }
    await vi.waitFor(() => expect(document.body.textContent).toContain('wants to log in as you'));
    const asked = phone.callsTo('CapacitorHttp', 'post').map(({ url }) => String(url).split('/').at(-1));
    expect(asked).toContain('List');
    expect(app.faults).toEqual([]);
  });

  it.each([
    { answer: 'allow', registers: true },
    { answer: 'refuse', registers: false },
    { answer: 'close the question', registers: false },
  ] as const)('asks once whether it may notify: $answer', async ({ answer, registers }) => {
    const { phone } = app;
    Object.assign(phone, { launchAddress: undefined, notifications: 'prompt', whenAskedToNotify: answer });
    phone.calls.length = 0;
    await app.start();
    await app.resume();
    expect(phone.callsTo('FirebaseMessaging', 'requestPermissions')).toHaveLength(1);
    const before = phone.callsTo('FirebaseMessaging', 'getToken').length;
    await app.resume();
    expect(phone.callsTo('FirebaseMessaging', 'getToken')).toHaveLength(before + (registers ? 1 : 0));
  });
});
