/*
 * Drives the built app through the diary: two people who share the work of a morning, a pull to
 * refresh that is left halfway, and the ways back from a new record. The flows use the app as a
 * person would, by the texts on the screen, and each ends by closing what it opened. They share
 * one browser, but each flow that calls openApp gets a record server with fresh sample farms.
 */
import { closeBrowser, openApp, openPhone, smallPhone } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('leads two people through the same morning', async () => {
  const app = await openApp({ viewport: smallPhone });
  const aroha = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  // The caption carries both the count and the animals, so after 133 is returned only 276 may be
  // left, here and on the second phone.
  await aroha.press(/^2 Animals to Return to Vat 133, 276/);
  await aroha.opened('ANIMAL TREATMENTS');
  await aroha.row('133').swipe('Return to Vat');
  await aroha.press('Return');
  await aroha.press('Back');
  await aroha.sees('1 Animal to Return to Vat');

  // Opened on the same record server and only now, so it starts from what the first phone has
  // already sent.
  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');
  await tane.press(/^1 Animal to Return to Vat 276/);
  await tane.row('276').swipe('Return to Vat');
  await tane.press('Return');
  await tane.press('Back');
  await tane.tab('Timeline');
  await tane.press(/^Lameness, 276 Just Now by Tāne Returned to Vat/);
  await tane.sees('COW 276');

  await aroha.tab('Timeline');
  await aroha.sees('Mastitis, 133');
  // The change was made on the other phone, so this one has to sync before its timeline can show
  // the entry.
  await aroha.press(/^Last Sync/);
  await aroha.press(/^Lameness, 276 Just Now by Tāne/);
  await aroha.sees('COW 276');
  expect([...app.faults, ...other.faults]).toEqual([]);
  // The second phone goes first, because closing the app from openApp also stops the record server
  // that both use.
  await other.close();
  await app.close();
});

it('lets go of the diary that was pulled down, wherever somebody goes meanwhile', async () => {
  const app = await openApp();
  const { sees, tab } = screensOf(app);
  const { mouse } = app.page;
  await signIn(app);
  // The gesture would come to nothing if the refresher were not yet set up.
  await app.page.locator('ion-refresher.hydrated').waitFor({ state: 'attached' });
  await app.page.getByRole('heading', { name: 'Today' }).hover();
  // Set only after signing in, so the first load gets its answers. The request of the pull then
  // stays open, and the refresh is still going on when the tab changes.
  app.records.server.makeTrouble({ what: 'silent', path: '/v2/Feed/List' });
  await mouse.down();
  // Several steps make a drag with moves in between, where a single jump would give just one.
  await mouse.move(200, 600, { steps: 10 });
  await mouse.up();
  await app.page.locator('.refresher-refreshing').first().waitFor();
  await tab('Timeline');
  await sees('Last 7 Days');
  const list = app.page.locator('page-vantelle-landing .inner-scroll');
  const styles = () => list.evaluate((it) => [it.style.transform, it.style.overflow]);
  // Pulling moves the list by inline styles. Both have to be empty again, or the list would stay
  // shifted or locked; that may take a moment, hence the polling.
  await vi.waitFor(async () => expect(await styles()).toEqual(['', '']));
  await app.close();
});

it('knows the way back from a new record', async () => {
  const device = new FakePhone();
  const app = await openApp({ viewport: smallPhone, device });
  const { answer, choose, fill, opened, press, sees, tab } = screensOf(app);
  // Starts from whatever page is open and ends on the cow's own page, so that each part below can
  // try another way out.
  const treat = async (cow: string) => {
    await press('Record');
    await press('Animal Treatments');
    await choose('Disease/Condition', 'Mastitis');
    await opened('ADD TREATMENT');
    await fill('Animal ID', cow);
    await press('Next');
    await choose('Treatment', 'Udrelin 24');
    await press('Populate with last treatment');
    await press('Save');
    await opened(`COW ${cow}`);
  };
  await signIn(app);
  await press('My Farm');
  await opened('MY FARM');

  // The way on leads to the diary, also without a connection.
  await app.goOffline();
  await treat('777');
  await app.page.locator('page-header').getByRole('button', { name: 'Diary' }).click();
  await sees('Last 7 Days');
  await press(/^Mastitis, 777 Just Now by Aroha Treating/);
  await press('Back');
  await app.goOnline();

  // The phone's key leads back to where the record was started.
  await press('My Farm');
  await treat('778');
  await device.pressBack();
  await opened('MY FARM');

  // One record after the other, and then none.
  await treat('779');
  await press('Record');
  await opened('Add Records:');
  await press('Cancel');
  await sees('Last 7 Days');

  // Nothing is left of a record that was taken back.
  await treat('780');
  await press('EDIT');
  await press('REMOVE');
  await answer('Remove');
  await sees('Last 7 Days');
  await tab('To Do');
  // Of the four cows treated here 780 was taken back, so three are left, among them 777 from the
  // time without a connection.
  await sees('777, 778, 779');
  expect(app.faults).toEqual([]);
  await app.close();
});
