/*
 * Follows people into the app: sign-in, terms, introduction, news of a version, upgrades and links
 * from another app. Where the device matters, a test makes a FakePhone, sets its version or launch
 * address before the app starts, and later reads which addresses and native calls came out of it.
 * Settings changed on the server are picked up when the app starts or comes back from a pause. The
 * order of steps counts, since what a user has accepted or seen carries over to the next start.
 */
import { signOn } from '../../dev-server/api-client.ts';
import { closeBrowser, openApp, type OpenApp, smallPhone } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { logIn, signIn } from '../sign-in.ts';

afterAll(closeBrowser);

/**
 * The whole name has to match here, whereas the helper below also finds words inside a longer
 * text.
 */
const button = ({ page }: OpenApp, name: string) => page.getByRole('button', { name, exact: true });
const text = ({ page }: OpenApp, words: string) => page.getByText(words);

async function logOut(app: OpenApp) {
  await button(app, 'Menu').click();
  await button(app, 'Log out').click();
  await button(app, 'Yes').click();
  await app.page.getByLabel('Username').waitFor();
}

it('takes each user from the first sign-in to the diary, and asks nothing twice', async () => {
  const app = await openApp({ viewport: smallPhone });
  await app.page.getByLabel('Username').fill('aroha');
  await app.page.getByLabel('Password').fill('wrong');
  await button(app, 'Log in').dblclick();
  await text(app, 'Invalid username or password!').waitFor();
  await button(app, 'OK').click();
  expect(await app.page.getByLabel('Username', { exact: true }).inputValue()).toBe('aroha');
  expect(await app.page.getByLabel('Password', { exact: true }).inputValue()).toBe('wrong');

  // Spaces around the name must not keep the user out.
  await logIn(app, ' aroha ', 'totara');
  await text(app, 'Last updated').waitFor();
  expect(await button(app, 'Accept').isDisabled()).toBe(true);
  await button(app, 'Cancel').click();
  await logIn(app, 'aroha', 'totara');
  await app.page.getByLabel('I accept').check();
  await button(app, 'Accept').click();

  await text(app, 'Add Animal Treatments').waitFor();
  await button(app, 'Next').click();
  // The last of the slide buttons jumps straight to the final slide, which has the button to
  // start.
  await app.page
    .getByLabel(/^Slide/)
    .last()
    .click();
  await button(app, "Let's Get Started").click();
  await button(app, 'Diary').waitFor();

  await logOut(app);
  expect(await app.page.getByLabel('Username').inputValue()).toBe('');
  // The second time the same user gets to the diary without terms or slides.
  await logIn(app, 'aroha', 'totara');
  await button(app, 'Diary').waitFor();

  await logOut(app);
  await logIn(app, 'sam', 'willow');
  await app.page.getByLabel('I accept').waitFor();
  // Starting again without having accepted must lead back to the terms, not past them.
  await app.restart();
  await app.page.getByLabel('I accept').waitFor();
  // The wrong password is listed once, so the double tap on "Log in" made a single attempt.
  expect(app.faults).toEqual(['Invalid username or password!']);
  await app.close();
});

it('tells once what a new version brought', async () => {
  const device = new FakePhone();
  device.appVersion = '1.51.2';
  const app = await openApp({ device });
  // In line with the phone's 1.51.2, so that no upgrade is recommended in between.
  app.records.server.changeSettings({ currentSupportedVersion: '1.51' });
  await logIn(app, 'sam', 'willow');
  await app.page.getByLabel('I accept').check();
  await button(app, 'Accept').click();
  await button(app, 'Skip').click();
  await button(app, 'Close').waitFor();

  device.appVersion = '1.52.0';
  await app.restart();
  await text(app, 'Landscape view for iPads').waitFor();
  await button(app, 'Close').click();
  await button(app, 'Diary').waitFor();
  // The news has been closed, so this start goes straight to the diary.
  await app.restart();
  await button(app, 'Diary').waitFor();
  expect(app.faults).toEqual([]);
  await app.close();
});

it('recommends a newer version until it is put off, and demands one that can’t be put off', async () => {
  const device = new FakePhone();
  device.installedApps.add('nz.co.wexmoor.kestrow');
  const app = await openApp({ device });
  await signIn(app, 'sam', 'willow');
  const { server } = app.records;
  // Coming back from a pause makes the app look at the settings again without a restart.
  const comeBack = async () => {
    await device.pause();
    await device.resume();
  };

  server.changeSettings({ currentSupportedVersion: '1.60' });
  await comeBack();
  await text(app, 'Recommended Upgrade').waitFor();
  await button(app, 'Close').click();
  await button(app, 'Diary').waitFor();
  // Close has not put the upgrade off: the next return recommends it again.
  await comeBack();
  await button(app, 'Open App Store').click();
  await vi.waitFor(() =>
    expect(device.openedAddresses).toEqual(['market://details?id=nz.co.quenlow.vantelle']),
  );
  await button(app, 'Remind Me Later').click();
  await button(app, 'Diary').waitFor();

  server.changeSettings({ minimumSupportedVersion: '1.60' });
  await comeBack();
  await text(app, 'Essential App Upgrade Required').waitFor();
  await device.pause();
  // A link to a page must not lead past the demand to upgrade, but the request for a password
  // after it is still answered.
  await device.openLink('corvanevantelle://?destination=dashboard-milk&farmId=20518');
  await device.pause();
  await device.openLink(
    'corvanevantelle://?destination=request-otp&targetApp=kestrow&originalLaunchQueryString=otp%3D1',
  );
  await text(app, 'The Kestrow App wants to log in as you.').waitFor();
  // The one address is the store's from before: nothing goes to the other app until the user
  // agrees.
  expect(device.openedAddresses).toHaveLength(1);
  await button(app, 'Continue').click();
  await vi.waitFor(() => expect(device.openedAddresses.at(-1)).toMatch(/^corvanewexmoorapp:\/\/\?otp=.{30}/));
  expect(await button(app, 'Upgrade Vantelle').isVisible()).toBe(true);
  await app.restart();
  await button(app, 'Upgrade Vantelle').waitFor();
  // Once for the first start and once for the restart.
  await vi.waitFor(() => expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(2));

  server.changeSettings({ minimumSupportedVersion: '1.50' });
  // The download of the start may still be under way, with the earlier settings.
  await vi.waitFor(async () => {
    await comeBack();
    await button(app, 'Diary').waitFor({ timeout: 5000 });
  }, 30_000);
  const counted = device.callsTo('FirebaseAnalytics', 'logEvent').map(({ name }) => name);
  // Each of the first two returns logs a recommendation, and Close logs nothing of this kind. A
  // dismissal comes before the demand, which is logged when it first appears and again after the
  // restart. The last dismissal comes when the demand falls away.
  expect(counted.filter((name) => name.startsWith('UpgradeApp'))).toEqual([
    'UpgradeAppRecommendedUpgrade',
    'UpgradeAppRecommendedUpgrade',
    'UpgradeAppDismissEssentialUpgrade',
    'UpgradeAppEssentialUpgrade',
    'UpgradeAppEssentialUpgrade',
    'UpgradeAppDismissEssentialUpgrade',
  ]);
  await app.close();
});

describe('a link from another app', () => {
  const link = 'originatingApp=kestrow&destination=default&userName=aroha&farmId=10871';

  async function startByLink(device: FakePhone, query: string) {
    device.installedApps.add('nz.co.wexmoor.kestrow');
    // Set before opening, so the link is what starts the app; openLink brings one to an app that
    // is already running.
    device.launchAddress = `corvanevantelle://?${query}`;
    return openApp({ device });
  }

  /** What the other app gets from the server for its user. */
  async function oneTimePassword({ records: { server } }: OpenApp): Promise<string> {
    // A separate sign-on for the same user, apart from the app under test.
    const itsPhone = await signOn(server, 'aroha');
    return ((await itsPhone.request('/v2/RequestOneTimePassword', {})) as { otp: string }).otp;
  }

  it('signs its user on when this app has asked for it, and later opens the farm that it names', async () => {
    const device = new FakePhone();
    const app = await startByLink(device, link);
    await vi.waitFor(() => expect(device.openedAddresses).toHaveLength(1));
    const asked = new URL(device.openedAddresses[0]);
    expect(asked.protocol).toBe('corvanewexmoorapp:');
    // The link's own query comes back whole, with a requestId of 36 characters added. The answer
    // below returns it along with the password, and no question is put to the user.
    expect(Object.fromEntries(asked.searchParams)).toEqual({
      targetApp: 'vantelle',
      originalLaunchQueryString: expect.stringMatching(new RegExp(`^${link}&requestId=[-\\w]{36}$`)),
      destination: 'request-otp',
    });

    await device.pause();
    const otp = await oneTimePassword(app);
    await device.openLink(
      `corvanevantelle://?${asked.searchParams.get('originalLaunchQueryString')}&otp=${otp}`,
    );
    await app.page.getByLabel('I accept').check();
    await button(app, 'Accept').click();
    await button(app, 'Skip').click();
    await button(app, 'Diary').waitFor();

    await device.openLink('corvanevantelle://?destination=default&farmId=10871');
    await text(app, '10871').waitFor();

    // A failure nobody catches makes the app write its log to the crash report. That must name the
    // sign-on call without giving away the password.
    await app.page.evaluate(() => void Promise.reject(new Error('no such cow')));
    await button(app, 'Restart').waitFor();
    const crashReport = device.callsTo('FirebaseCrashlytics', 'log').map(({ message }) => message as string);
    expect(crashReport.join()).toContain('LogonWithOneTimePassword');
    expect(crashReport.join()).not.toContain(otp);

    device.launchAddress = 'corvanevantelle://?destination=default&farmId=11406';
    // Leaving the page ends the running app, so the restart is a fresh start by the new link.
    // Another farm number shows that this link counted.
    await app.page.goto('about:blank');
    await app.restart();
    await text(app, '11406').waitFor();
    await app.close();
  });

  it('from a stranger gets no answer', async () => {
    const device = new FakePhone();
    const app = await startByLink(device, 'originatingApp=stranger&destination=default');
    await text(app, 'An unexpected error has occurred.').waitFor();
    expect(device.openedAddresses).toEqual([]);
    // The splash screen must go even when the link is refused, or it would hide the message.
    expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(1);
    await app.close();
  });

  it('signs nobody on unasked', async () => {
    const device = new FakePhone();
    const app = await startByLink(device, 'userName=aroha&otp=stolen');
    const question = text(app, 'Another app wants to sign you in. Continue only if you just asked for this.');
    await question.waitFor();
    expect(device.callsTo('SplashScreen', 'hide')).toHaveLength(1);
    await button(app, 'Cancel').click();
    await question.waitFor({ state: 'detached' });
    expect(await app.page.getByLabel('Username').isVisible()).toBe(true);

    // The first link makes the app ask for a password; the second only pretends to bring the answer.
    await device.pause();
    await device.openLink(`corvanevantelle://?${link}&requestId=mine`);
    await vi.waitFor(() => expect(device.openedAddresses).toHaveLength(1));
    await device.pause();
    // The password is a real one and the app has a request open, but "mine" isn't the requestId it
    // made. So it has to ask the user first, and Continue then completes the sign-on.
    await device.openLink(`corvanevantelle://?${link}&requestId=mine&otp=${await oneTimePassword(app)}`);
    await button(app, 'Continue').click();
    await app.page.getByLabel('I accept').waitFor();
    await app.close();
  });
});
