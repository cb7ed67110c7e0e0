/*
 * Drives the app in a browser to add two paddocks offline, change how the paddock list is ordered,
 * and write a note on one of the new paddocks. The chosen order must still show when the list is
 * opened again. Only then does the connection return, and the server must end up with both the
 * paddock and its note.
 */
import { closeBrowser, openApp } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('adds paddocks in a row, and shows which must not be grazed, in an order of one’s own', async () => {
  const app = await openApp();
  const { press, opened, fill, row, pick, sees } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await press('My Farm');
  await press('Record');
  await press('Paddocks');
  await app.goOffline();
  for (const name of ['Orchard', 'Calf paddock']) {
    // Each starts with an empty form.
    await vi.waitFor(async () => expect(await app.page.getByLabel('Number/Name').inputValue()).toBe(''));
    await fill('Number/Name', name);
    await press('Save and Add Another');
  }
  await press('CANCEL');
  await opened('PADDOCKS');
  expect(await row('Orchard').text()).toBe('Orchard | Not Yet Grazed...');
  expect(await row('Paddock 12').text()).toContain('WITHHOLDING');
  await press('Paddock Name');
  await pick('Last Grazed');
  await press('Back');

  await opened('MY FARM');
  await press('Paddocks');
  await sees('Last Grazed');
  await row('Calf paddock').open();
  await press('Add Note');
  await fill('Notes', 'Water trough leaks');
  await press('Save');
  await sees('Water trough leaks');
  await app.goOnline();
  const sent = (channel: string) => app.records.server.records(channel, 10234);
  await vi.waitFor(() => {
    // Until the paddock has arrived, `find` gives undefined and taking it apart throws, which
    // `waitFor` treats as a reason to try again. The note must carry the same GUID as the paddock.
    const { externalGUID } = sent('TORV_PADDOCKS').find(({ name }) => name === 'Calf paddock')!;
    const paddock = expect.objectContaining({ paddockExternalGUID: externalGUID });
    expect(sent('TORV_PADDOCK_NOTES')).toContainEqual(
      expect.objectContaining({ notes: 'Water trough leaks', paddock }),
    );
  });
  await app.close();
});
