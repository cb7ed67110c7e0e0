import { signOn } from '../../dev-server/phone.ts';
import { type ServerRecord } from '../../dev-server/record-kinds.ts';
import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { PretendPhone } from '../phone/pretend-phone.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

const opened = ({ page }: OpenApp, title: string) => page.getByRole('heading', { name: title }).waitFor();
const button = ({ page }: OpenApp, name: string) =>
  page.getByRole('button', { name, exact: true }).locator('visible=true');
const farm = ({ page }: OpenApp, id: number) =>
  page.locator('app-farm-selector:visible').getByText(String(id)).waitFor();

it('opens where its user left it, and afresh for the next one', async () => {
  const app = await openApp();
  await signIn(app, 'aroha', 'totara');
  await farm(app, 10234);
  await button(app, 'Next farm').click();
  await farm(app, 10871);
  await button(app, 'My Farm').click();
  await opened(app, 'MY FARM');
  await app.restart();
  await opened(app, 'MY FARM');
  await farm(app, 10871);

  await button(app, 'Menu').click();
  await app.page.getByText('Aroha').waitFor();
  await button(app, 'Log out').click();
  await button(app, 'No, keep me logged in').click();
  await button(app, 'Log out').click();
  await button(app, 'Yes').click();
  await signIn(app, 'sam', 'willow');
  await farm(app, 20518);
  expect(await button(app, 'Next farm').count()).toBe(0);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('goes back step by step with the key of the phone', async () => {
  const device = new PretendPhone();
  const app = await openApp({ device });
  await signIn(app);
  await button(app, 'My Farm').click();

  await button(app, 'Record').click();
  await opened(app, 'Add Records:');
  await device.pressBack();
  await opened(app, 'MY FARM');

  await button(app, '10234 Totara Flat').click();
  await opened(app, 'SELECT FARM');
  await button(app, 'Record').waitFor({ state: 'hidden' });
  await device.pressBack();
  await opened(app, 'MY FARM');

  await button(app, 'Menu').click();
  await button(app, 'Log out').click();
  await app.page.getByText('Are you sure').waitFor();
  await device.pressBack();
  await app.page.getByText('Are you sure').waitFor({ state: 'detached' });
  await device.pressBack();
  await app.page.getByText('Log out').waitFor({ state: 'hidden' });

  expect(device.callsTo('App', 'exitApp')).toEqual([]);
  await device.pressBack();
  await vi.waitFor(() => expect(device.callsTo('App', 'exitApp')).toHaveLength(1));
  expect(app.faults).toEqual([]);
  await app.close();
});

it('shows in the morning what others recorded overnight, and follows a reminder from the lock screen', async () => {
  const device = new PretendPhone();
  const app = await openApp({ device });
  await signIn(app);
  await app.page.getByRole('tab', { name: 'Recordings' }).click();
  await button(app, 'Animals').click();
  await button(app, 'Animal Treatments').click();
  await opened(app, 'ANIMAL TREATMENTS');
  await device.pause();
  await treatCow(app, '7707');
  await device.resume();
  await app.page.getByText('7707').waitFor();

  await app.page.goto('about:blank');
  await device.tapPush({ custom_messageType: 'HYGIENE_CHECK' });
  await app.restart();
  await app.page.getByRole('tab', { name: 'Recordings', selected: true }).waitFor();
  expect(app.faults).toEqual([]);
  await app.close();
});

/** On another worker's phone. */
async function treatCow({ records }: OpenApp, animalCode: string): Promise<void> {
  const phone = await signOn(records.server, 'tane');
  const channel = 'TORV_GENERIC_TREATMENTS';
  const feeds = await phone.download(channel);
  const farms = feeds[channel].data as Record<number, { animalTreatments: Record<string, ServerRecord> }>;
  const treatments = Object.values(farms[10234].animalTreatments);
  const treatment = treatments.find(({ status }) => status === 'Treating')!;
  const animalKestrow = { ...(treatment.animalKestrow as object), animal: { animalCode } };
  const externalGUID = crypto.randomUUID();
  await phone.save(channel, { ...treatment, id: undefined, externalGUID, animalKestrow });
}
