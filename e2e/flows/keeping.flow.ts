/*
 * Checks that what is entered on the phone isn't lost when the session ends, the connection is
 * gone or the storage takes no more. The tests enter records through the screens and then look at
 * what the server holds. A password changed on the server ends the session; signing in with the
 * new one must bring the held records across. Doses are counted before and after, because a cow
 * may already have some.
 */
import { closeBrowser, openApp, type OpenApp, smallPhone } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { logIn, signIn } from '../sign-in.ts';

afterAll(closeBrowser);

/**
 * Adds up the doses of all treatments of the cow: two treatments with one and two doses give 3,
 * and one without a list adds 0. It reads the server, so a dose still on the phone isn't counted.
 */
const dosesOf = ({ records }: OpenApp, cow: string) =>
  records.server
    .records('TORV_GENERIC_TREATMENTS', 10234)
    .filter(({ animalKestrow }) => (animalKestrow as Animal).animal.animalCode === cow)
    .flatMap(({ treatmentDoses }) => (treatmentDoses ?? []) as object[]).length;

interface Animal {
  animal: { animalCode: string };
}

/** From now on, whatever a page writes is taken back. */
function fillPhone() {
  const { put } = IDBObjectStore.prototype;
  // The write itself reports success, and then its transaction is aborted, which also undoes the
  // other writes in it. The arrow function keeps this as the object store.
  IDBObjectStore.prototype.put = function (value, key) {
    const request = put.call(this, value, key);
    request.addEventListener('success', () => this.transaction.abort());
    return request;
  };
}

async function openTreatments({ press, tab, opened }: ReturnType<typeof screensOf>) {
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await opened('ANIMAL TREATMENTS');
}

it('keeps a dose when the session has ended, and sends it after the next sign-in', async () => {
  const app = await openApp({ viewport: smallPhone });
  const screens = screensOf(app);
  await signIn(app);
  await openTreatments(screens);
  const before = dosesOf(app, '87');
  app.records.server.changeAccess('aroha', { password: 'rimu' });
  await screens.row('87').swipe('Give 2nd Dose');
  await screens.answer('Now');
  await screens.answer('Give 2nd Dose');
  await screens.sees('enter your new password and try again. What you have entered is kept.');
  await screens.press('OK');
  // The old count shows that the dose is still held back, so the rise by one below comes from the
  // new sign-in.
  expect(dosesOf(app, '87')).toBe(before);

  await logIn(app, 'aroha', 'rimu');
  await vi.waitFor(() => expect(dosesOf(app, '87')).toBe(before + 1));
  expect(app.faults).toEqual([]);
  await app.close();
});

it('lets a form be finished when the session has ended, and sends it after the next sign-in', async () => {
  const device = new FakePhone();
  const app = await openApp({ device, viewport: smallPhone });
  const { choose, fill, opened, pick, press, sees } = screensOf(app);
  await signIn(app);
  await press('Record');
  await press('Vaccines/Vitamins/Hormones');
  await fill('Group/Mob Name', 'Run-off mob');
  await press('Next');

  app.records.server.changeAccess('aroha', { password: 'rimu' });
  // Sign-in has downloaded already, so only a growing number shows that coming back started
  // another download, which then meets the changed password while the form is open.
  const downloads = () => device.callsTo('CapacitorHttp').filter(({ url }) => /Feed.List/.test(String(url)));
  const before = downloads().length;
  await device.pause();
  await device.resume();
  await vi.waitFor(() => expect(downloads().length).toBeGreaterThan(before));

  await choose('Vaccine');
  await press(/^Vaccines/);
  await pick('Leptoward 3');
  await choose('Amount per Cow');
  // Typed with a comma, the amount must arrive as the number 2.5.
  await app.page.locator('page-vaccine-dose').getByLabel('Amount per Cow').pressSequentially('2,5');
  await press('ml');
  await press('Continue');
  await press('Save');
  await sees('enter your new password and try again. What you have entered is kept.');
  await press('OK');

  await logIn(app, 'aroha', 'rimu');
  const sent = () =>
    app.records.server
      .records('TORV_VACCINE_TREATMENTS', 10234)
      .filter(({ mobName }) => mobName === 'Run-off mob');
  // The array must match in length too, so a vaccine record sent twice would fail.
  await vi.waitFor(() => expect(sent()).toMatchObject([{ amountPerDose: 2.5, treatmentAmountType: 'ml' }]));
  await opened('VANTELLE');
  expect(app.faults).toEqual([]);
  await app.close();
});

it('says before a sign-out what was not sent, and sends it first', async () => {
  const app = await openApp({ viewport: smallPhone });
  const screens = screensOf(app);
  const { answer, press, row, sees } = screens;
  await signIn(app);
  await openTreatments(screens);
  const before = dosesOf(app, '87');
  await app.goOffline();
  await row('87').swipe('Give 2nd Dose');
  await answer('Now');
  await answer('Give 2nd Dose');
  await press('Back');
  await press('Menu');
  await press('Log out');
  await sees('1 record has not been sent yet.');
  await app.goOnline();
  await press('Yes');
  await app.page.getByLabel('Username').waitFor();
  // Not polled: once the sign-in page shows, the dose must already be on the server.
  expect(dosesOf(app, '87')).toBe(before + 1);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('opens on a full phone, shows what it has, and says that nothing new is kept', async () => {
  const app = await openApp({ viewport: smallPhone });
  const screens = screensOf(app);
  await signIn(app);
  // An init script takes effect at the next load. The first start has therefore stored its data,
  // and the restart finds it.
  await app.context.addInitScript(fillPhone);
  await app.restart();
  await openTreatments(screens);
  await screens.row('87').swipe('Give 2nd Dose');
  await screens.answer('Now');
  await screens.answer('Give 2nd Dose');
  await screens.sees('Not saved');
  await screens.press('OK');
  // A dose that couldn't be stored must not look as if it had been given.
  expect(await screens.row('87').text()).toContain('Dose Overdue');
  await screens.sees('Your phone can’t keep anything new.');
  await app.close();
});
