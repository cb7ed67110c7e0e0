/*
 * Leads the support pages through two journeys against a fake phone, which logs what the app asks
 * of it. The first reads help offline and then sends a question once online; the second downloads
 * a document after a refused attempt. Both sign in before they change anything else about the app.
 */
import { closeBrowser, openApp } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('answers questions without a connection, and takes those that it has no answer to', async () => {
  const device = new FakePhone();
  const app = await openApp({ device });
  const { answer, fill, opened, press, sees } = screensOf(app);
  await signIn(app);
  await app.goOffline();
  await device.openLink('corvanevantelle://?destination=support-milk');
  await press('Milk Cooling');
  await sees('10°C or below');
  await press('When the Vat Is Too Warm');
  await press('Service team: 0800 555 010');
  // The link shows the number with spaces, but the address that reaches the phone has none.
  expect(device.openedAddresses.at(-1)).toBe('tel:0800555010');
  await press('Next');
  await opened('MILKING PLANT & VAT CLEANING');
  await press('Back');

  await app.goOnline();
  await press('Menu');
  await press('Send Feedback');
  await fill('Your feedback', 'How warm may colostrum be?');
  // Neither a key nor a link takes it away.
  await device.pressBack();
  await device.openLink('corvanevantelle://?destination=support-milk');
  await press('Send feedback');
  await answer('Close');
  await opened('SUPPORT');
  const [{ feedbackText }] = app.records.server.feedback;
  expect(feedbackText).toMatch(/^How warm may colostrum be\?\n\n\*\*Details\*\*\nApp: Quenlow Vantelle\n/);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('brings the farm’s food-safety document to the phone, also at the second try', async () => {
  const device = new FakePhone();
  // Set before the app opens, so the app finds mobile data when it first asks and no change event
  // is sent.
  device.network = 'cellular';
  const app = await openApp({ device });
  const { answer, press, sees } = screensOf(app);
  await signIn(app);
  await press('My Farm');
  await press('Food Safety Procedures');
  await sees('Charges may apply over mobile networks.');
  // This refusal holds for all writes until accept() is called, so a silent retry within the first
  // download would fail as well.
  device.refuse('Filesystem', 'writeFile');
  await press('Download');
  await answer('OK');
  device.accept();
  await press('Download');
  await press('View Document');
  await vi.waitFor(() => expect(device.callsTo('FileViewer')).toHaveLength(1));
  await app.close();
});
