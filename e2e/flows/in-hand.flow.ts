/*
 * Drives the app through a browser at phone and tablet sizes and checks that words and controls
 * still fit. The two functions at the foot do the measuring: one lists words that are split or cut
 * off, the other tells whether an element lies uncovered on the screen. They are handed to
 * evaluate and run inside the page, so they can use browser globals but nothing else from this
 * module. Each test opens an app of its own, walks to a screen, waits for it and only then
 * measures.
 */
import { closeBrowser, openApp, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('can be read and written in by somebody who needs large text, on a small phone', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { page } = app;
  const { answer, press, opened, row, sees, tab } = screensOf(app);
  const phone = await app.context.newCDPSession(page);
  // Set before signing in, so that the screens below are laid out with text at twice its size.
  await phone.send('Emulation.setEmulatedOSTextScale', { scale: 2 });
  // The screen's name is the message of the assertion, so a failure tells both the screen and the
  // words.
  const readable = async (screen: string) => expect(await page.evaluate(tornWords), screen).toEqual([]);

  await signIn(app);
  await sees('Animals to be Treated');
  await readable('diary');
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await opened('ANIMAL TREATMENTS');
  await sees('Dose Overdue');
  await readable('list');
  await row('254').open();
  await opened('COW 254');
  await readable('detail');
  await press('Complete Treatment');
  await sees('Do you want to complete');
  await readable('question');
  await answer('Close');
  await press('EDIT');
  await opened('EDIT TREATMENT');
  await readable('form');

  await press('Next');
  const field = page.getByLabel('Meat Withholding (Days)');
  await field.focus();
  // The keyboard opens.
  await page.setViewportSize({ width: 360, height: 370 });
  // Polled, since the page may need a moment to bring the field into the 370 pixels that are left.
  await vi.waitFor(async () => expect(await field.evaluate(isInSight)).toBe(true));
  expect(app.faults).toEqual([]);
  await app.close();
});

it('has room on the narrowest phone for a chosen paddock, and for a calendar with a time', async () => {
  const viewport = { width: 320, height: 568 };
  const app = await openApp({ viewport, withAddresses: true, serviceWorkers: 'block' });
  const { page } = app;
  const { tick } = screensOf(app);
  await signIn(app);
  // Changing only the hash doesn't load the page again. The address is passed in because the
  // function can't reach variables of the test.
  const open = (address: string) => page.evaluate((address) => void (location.hash = address), address);
  for (const form of ['AddFertiliserPage', 'AddAgrichemicalV2Page']) {
    await open(`${form}={}`);
    await tick('Paddock 2');
    // The measurement doesn't wait, so the text that comes with a chosen paddock has to be there
    // first.
    await page.getByText('100% Coverage').locator('visible=true').last().waitFor();
    expect(await page.evaluate(tornWords), form).toEqual([]);
  }
  await open('DatePickerModalPage');
  const done = page.getByRole('button', { name: 'Done' });
  await vi.waitFor(async () => expect(await done.evaluate(isInSight)).toBe(true));
  expect(app.faults).toEqual([]);
  await app.close();
});

it('shows what a tap opens at the foot of a small phone, and keeps rows together on a tablet', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { page } = app;
  const { press, opened, sees, tab } = screensOf(app);
  await signIn(app);
  await tab('Recordings');
  await press('Animals');
  await press('Herd Treatments');
  await press('Land');
  const last = page.locator('app-menu app-menu button').last();
  await vi.waitFor(async () => expect(await last.evaluate(isInSight)).toBe(true));

  await page.setViewportSize({ width: 1024, height: 768 });
  await press('Animal Treatments');
  await opened('ANIMAL TREATMENTS');
  await sees('Dose Overdue');
  const { x, width } = (await page.locator('app-record-rows').first().boundingBox())!;
  // A centred column: (1024 - 640) / 2 leaves 192 pixels on either side.
  expect([x, width]).toEqual([(1024 - 640) / 2, 640]);
  expect(app.faults).toEqual([]);
  await app.close();
});

/** What is broken in the middle of a word, or runs off the screen. */
function tornWords(): string[] {
  const torn: string[] = [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  while (texts.nextNode()) {
    const { data, parentElement } = texts.currentNode as Text;
    if (!parentElement?.checkVisibility() || parentElement.closest('.unseen')) continue;
    // A slash or hyphen ends a word, so "Fertiliser/Effluent" may break after the slash.
    for (const { 0: word, index } of data.matchAll(/[\w']+/g)) {
      range.setStart(texts.currentNode, index);
      range.setEnd(texts.currentNode, index + word.length);
      const { left, right } = range.getBoundingClientRect();
      // A range has a rectangle for each line it touches, so two of them mean a broken word.
      // Height isn't checked: a page may scroll downwards.
      if (range.getClientRects().length > 1 || left < 0 || right > innerWidth) torn.push(word);
    }
  }
  return torn;
}

/**
 * Tests two points on the middle line, one pixel inside the top and bottom edges: 101 and 139 for
 * a field from 100 to 140. A cover, a child element or a point off the screen makes it false.
 */
function isInSight(field: Element): boolean {
  const { left, right, top, bottom } = field.getBoundingClientRect();
  return [top + 1, bottom - 1].every((y) => document.elementFromPoint((left + right) / 2, y) === field);
}
