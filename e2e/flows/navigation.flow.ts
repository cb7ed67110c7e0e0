/*
 * Tests moving about the app rather than its records: pages that were left are freed, a double tap
 * counts once, the focus follows the person, and an uncaught error leads to a single notice.
 * Several checks read the browser's own state, through its memory counters, the focused element or
 * the accessibility tree. The focus tests poll what is focused, since the focus moves only when a
 * page or dialog has come or gone.
 */
import { closeBrowser, openApp, type OpenApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

/** What the browser holds once all rubbish is gone. */
async function whatIsLeft({ context, page }: OpenApp) {
  const browser = await context.newCDPSession(page);
  // The counters include nodes that nothing refers to any more but that aren't freed yet, so
  // collecting must come before counting.
  await browser.send('HeapProfiler.collectGarbage');
  const { nodes, jsEventListeners } = await browser.send('Memory.getDOMCounters');
  await browser.detach();
  return { nodes, jsEventListeners };
}

it('leaves nothing behind of pages that were left', async () => {
  const app = await openApp();
  const { page } = app;
  await signIn(app);
  await page.getByRole('button', { name: 'My Farm' }).click();
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  const openAndLeave = async (times: number) => {
    for (let time = 0; time < times; time++) {
      await page.getByRole('button', { name: '10234 Totara Flat' }).locator('visible=true').click();
      await page.locator('page-farm-selector').getByRole('button', { name: 'Back' }).click();
      // A round ends when the page is out of the document. Without this wait the next click, or
      // the count, could meet a page that is still leaving.
      await page.locator('page-farm-selector').waitFor({ state: 'detached' });
    }
  };
  // The first rounds create what is made once and then kept, so that it doesn't count as growth
  // below.
  await openAndLeave(5);
  const before = await whatIsLeft(app);
  const times = 20;
  await openAndLeave(times);
  const after = await whatIsLeft(app);
  // Less than one for each time: the browser itself keeps a few.
  expect(after.nodes - before.nodes).toBeLessThan(times);
  expect(after.jsEventListeners - before.jsEventListeners).toBeLessThan(times);
  await app.close();
});

it('takes a double tap for one', async () => {
  const app = await openApp();
  const { page } = app;
  await signIn(app);
  await page.getByRole('button', { name: 'My Farm' }).click();
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  await page.getByRole('button', { name: '10234 Totara Flat' }).locator('visible=true').dblclick();
  await page.getByRole('heading', { name: 'SELECT FARM' }).waitFor();
  await page.locator('page-farm-selector').getByRole('button', { name: 'Back' }).dblclick();
  await page.locator('page-farm-selector').waitFor({ state: 'detached' });

  // Each press is held for 60 ms, so the second tap comes later and may fall on what the first one
  // has opened.
  await page.getByRole('button', { name: 'Record' }).dblclick({ delay: 60 });
  // A trial click checks that the button could be clicked without doing it: the menu is open, and
  // the second tap has neither closed it nor chosen from it.
  await page.getByRole('button', { name: 'Animal Treatments' }).click({ trial: true });
  await page.getByRole('button', { name: 'Cancel' }).dblclick({ delay: 60 });
  await page.getByRole('heading', { name: 'MY FARM' }).waitFor();
  await page.getByRole('button', { name: 'Record' }).waitFor();

  await page.getByRole('button', { name: 'Menu' }).locator('visible=true').click();
  await page.getByRole('button', { name: 'Log out' }).dblclick();
  const dialog = page.getByRole('dialog', { name: 'LOG OUT' });
  await dialog.waitFor();
  expect(await dialog.count()).toBe(1);
  expect(app.faults).toEqual([]);
  await app.close();
});

/** What a screen reader reads out, and where keys start. */
const focused = ({ page }: OpenApp) =>
  page.evaluate(() => {
    const { ariaLabel, textContent, labels } = document.activeElement as HTMLInputElement;
    // An aria-label comes first, then the first label of a form field, then the element's own
    // text. The || lets an empty label fall through to the text, which ?? would not.
    return (ariaLabel ?? (labels?.[0]?.textContent || textContent)).trim();
  });

it('has the focus where a person is: on the heading of what opens, and on the way back where they were', async () => {
  const app = await openApp();
  const { page } = app;
  const { answer, choose, press, row, tab } = screensOf(app);
  // A string may stand anywhere in what is read out. A pattern with ^ has to match at the start,
  // as for a row that goes on after the cow's number.
  const hears = (text: string | RegExp) => vi.waitFor(async () => expect(await focused(app)).toMatch(text));
  await signIn(app);
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await hears('ANIMAL TREATMENTS');
  await row('254').open();
  await hears('COW 254');
  await press('EDIT');
  await hears('EDIT TREATMENT');
  await press('Next');
  await hears('Treatment');
  await choose('Method', 'Topical');
  await hears(/^Method/);
  // No keyboard comes up, and no ring is drawn for those who don't use keys.
  expect(await page.evaluate(() => document.activeElement!.matches(':read-only'))).toBe(true);
  await press('Prev');
  await hears('Disease');
  await press('Next');
  await press('Save');
  await hears('EDIT');
  expect(await page.evaluate(() => getComputedStyle(document.activeElement!).outlineStyle)).toBe('none');
  await press('Complete Treatment');
  await page.getByRole('dialog', { name: 'TREATMENT' }).waitFor();
  await answer('Close');
  // Closing the dialog gives the focus back to the button that opened it.
  await hears('Complete Treatment');
  await press('Back');
  await hears(/^254/);
  expect(app.faults).toEqual([]);
  await app.close();
});

it('keeps the place of who uses keys after each save, dialog and menu, and says what is asked and done', async () => {
  // A set time, because which animals are due, and so the number 5 and the cow that follows 112,
  // depends on the day.
  const app = await openApp({ now: new Date('2027-01-02T01:00:00Z') });
  const { page } = app;
  const { key, press, opened, sees, tab } = screensOf(app);
  const hears = (text: string | RegExp) => vi.waitFor(async () => expect(await focused(app)).toMatch(text));
  // Uses the keyboard alone. The last visible match is taken because what opens later tends to
  // stand later in the document: "Give 2nd Dose" is first in the actions and then in the dialog.
  const enter = async (name: string | RegExp) => {
    await page.getByRole('button', { name, exact: true }).locator('visible=true').last().focus();
    await key('Enter');
  };
  await signIn(app);
  await enter('Menu');
  await page.getByRole('button', { name: 'Settings' }).waitFor();
  await key('Escape');
  await hears('Menu');

  await enter(/^5 Animals to be Treated/);
  await opened('ANIMAL TREATMENTS');
  await enter('Actions for 112');
  await enter('Give 2nd Dose');
  await page.getByRole('dialog', { name: 'Cow 112' }).waitFor();
  await enter('Give 2nd Dose');
  // The cow that is due next has come into the place of the one that has had her dose.
  await hears(/^410/);
  // The message is there to be read out, so it has to be in the document but needn't be visible.
  await page.getByRole('status').filter({ hasText: 'Saved' }).waitFor({ state: 'attached' });
  await enter('Back');
  await hears(/^4 Animals to be Treated/);

  await press('Record');
  await enter('Drenches');
  await opened('ADD DRENCH');
  // Each number is ended in another way: 55 by pressing the button again, 56 by Tab and Enter on
  // the button, 57 by Enter in the field, which leaves a field ready for 58, and 58 by Tab alone.
  await enter('Cow +');
  await page.keyboard.type('55');
  await enter('Cow +');
  await page.keyboard.type('56');
  await key('Tab');
  await key('Enter');
  await page.keyboard.type('57');
  await key('Enter');
  await page.keyboard.type('58');
  await key('Tab');
  await hears('Cow +');
  // Cows 55 and 56 are proved further down, where one is removed and the other gets the focus.
  for (const cow of [57, 58]) await page.getByRole('button', { name: `Remove Cow ${cow}` }).waitFor();
  await page.getByLabel('Group/Mob Name').fill('Herd A');
  await enter('Next');
  await enter(/^Treatment Start Date/);
  await page.locator('ion-modal').getByRole('button', { name: 'Done' }).focus();
  await key('Tab');
  // From Done, Tab must lead to the calendar and not to the form behind it.
  expect(await page.evaluate(() => document.activeElement!.tagName)).toBe('ION-DATETIME');
  await enter('Cancel');
  await enter('Prev');
  await enter('Remove Cow 55');
  await page.getByRole('dialog', { name: 'REMOVE: Are you sure you want to remove "Cow 55"?' }).waitFor();
  await enter('Remove');
  // The button that had the focus is gone with its cow, so the one of the next cow takes over.
  await hears('Remove Cow 56');
  await press('CANCEL');

  await enter('Fertiliser/Effluent');
  await opened('ADD APPLICATION');
  await enter('Next');
  // Without a paddock the form doesn't go on; the focus lands on what is missing, and its name
  // says so.
  await hears('Paddocks, required');
  await press('CANCEL');
  await press('Cancel');

  await tab('Recordings');
  await press('Land');
  await press('Grazing/Feed');
  await sees('Dairy Blend 16');
  // As the browser itself tells it. An amount must not run into the name of its feed.
  const browser = await app.context.newCDPSession(page);
  const { nodes } = await browser.send('Accessibility.getFullAXTree');
  // A node without a name becomes the word "undefined", so the search below works on strings
  // throughout.
  const names = nodes.map(({ name }) => String(name?.value));
  expect(names.find((name) => name.includes('Dairy Blend 16'))).toContain('Dairy Blend 16 640 kg');
  expect(app.faults).toEqual([]);
  await app.close();
});

it('leads the Tab key past a field with a page behind it, which Enter opens, as does a phone’s key for the next field', async () => {
  const app = await openApp();
  const { page } = app;
  const { key, press, opened } = screensOf(app);
  const reaches = (label: string) => vi.waitFor(async () => expect(await focused(app)).toContain(label));
  await signIn(app);
  await press('Record');
  await press('Animal Treatments');
  await reaches('ADD TREATMENT');
  await key('Tab');
  await reaches('Disease/Condition');
  await key('Tab');
  await reaches('Animal ID');
  // Tab has passed the field without opening its page. Back on it, Enter does open it.
  await key('Shift+Tab');
  await key('Enter');
  await opened('DISEASE/CONDITION');
  await page.getByRole('radio', { name: 'Mastitis' }).last().press('Enter');
  // The form itself asks for the cow next.
  await reaches('Animal ID');

  const number = page.getByLabel('Animal ID', { exact: true });
  await number.click();
  await number.pressSequentially('407');
  // As the key of the phone's own keyboard does it.
  await page.getByRole('combobox', { name: 'Disease/Condition' }).focus();
  // This time the focus alone opens the page, where after Tab it took Enter.
  await opened('DISEASE/CONDITION');
  expect(app.faults).toEqual([]);
  await app.close();
});

// The timer matters: an error thrown directly would travel back through evaluate to the test
// instead of going uncaught in the page. For the same reason void drops the rejected promise, so
// that evaluate doesn't wait for it.
it.each([
  [
    'an error',
    () =>
      setTimeout(() => {
        throw new Error('no such cow');
      }),
  ],
  ['a failed promise', () => void Promise.reject(new Error('no such cow'))],
])('tells once that it can not go on after %s that nobody caught', async (_what, fail) => {
  const app = await openApp();
  const { page } = app;
  await page.getByLabel('Username').waitFor();
  await page.evaluate(fail);
  await page.evaluate(fail);
  const notice = page.getByRole('heading', { name: 'Unexpected error' });
  await notice.waitFor();
  // Neither a click beside the notice nor Escape may close it, and the second failure must not add
  // another.
  await page.mouse.click(10, 10);
  await page.keyboard.press('Escape');
  expect(await notice.count()).toBe(1);

  await page.getByRole('button', { name: 'Restart' }).click();
  await notice.waitFor({ state: 'detached' });
  await page.getByLabel('Username').waitFor();
  await app.close();
});

it('signs the user out on the way out of an error, though the app ends at once', async () => {
  const app = await openApp();
  await signIn(app, 'sam', 'willow');
  await app.page.evaluate(() => void Promise.reject(new Error('no such cow')));
  await app.page.getByRole('button', { name: 'Logout, Send Error and Exit' }).click();
  // The sign-in page proves the sign-out, as the app would otherwise come back with the user still
  // signed in.
  await app.page.getByLabel('Username').waitFor();
  await app.close();
});
