import { WholeApp } from '@/testing/whole-app';

import { createRecordServer } from '../../dev-server/record-server.ts';

describe('A start by a link that asks its user something', () => {
  let app: WholeApp;
  beforeAll(async () => (app = await WholeApp.of(createRecordServer())));

  it.each(['start', 'resume'] as const)('lets the rest of the %s go on beside it', async (way) => {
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
});
