/*
 * Plays two long stories about treated cows on a small screen, with the connection lost along the
 * way. The first gives doses, ends withholding and removes a record offline, and then compares the
 * server with what was entered. The second edits one treatment three times, and each time answers
 * whether the new drug corrects the record or follows it. The steps build on each other: later
 * rows and pages exist only because of the earlier answers.
 */
import { closeBrowser, openApp, smallPhone } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('follows cows through a morning without a connection, and tells the server afterwards', async () => {
  const app = await openApp({ viewport: smallPhone, device: new FakePhone() });
  const { answer, press, opened, row, sees, tab } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await opened('ANIMAL TREATMENTS');
  await app.goOffline();

  // Her last doses are late. Once she has had them, her treatment is complete.
  expect(await row('87').text()).toContain('Dose Overdue');
  await row('87').swipe('Give 2nd Dose');
  await answer(/^Planned: /);
  await answer('Give 2nd Dose');
  // The second dose was given from the list, the third is given on the cow's own page, so both
  // ways are used on one treatment.
  await row('87').open();
  await press('Give 3rd Dose');
  await answer('Now');
  await answer('Give 3rd Dose');
  await sees('Do you want to complete treatment for Cow 87?');
  await answer('Complete');
  await sees('Withholding for 8 milkings');
  await sees('Treatment Completed');
  await press('Back');

  await tab('Withholding');
  await row('133').swipe('Return to Vat');
  await answer('Yes');
  await answer('Return');
  await row('133').gone();
  await row('322').swipe('Other Outcome');
  await press('Sold');
  await press('Save');
  await opened('ANIMAL TREATMENTS');

  await tab('Completed');
  expect(await row('133').text()).toContain('Returned to Vat, 3 Titter');
  expect(await row('322').text()).toContain('Sold');
  await row('322').open();
  await sees('COW 322');
  await sees('Sold: ');
  await press('Back');
  await row('28').swipe('REMOVE');
  await answer('Remove');

  await app.goOnline();
  // Finds the newest record of a cow, since one animal can have several: those updated at 100 and
  // 200 are sorted to 200, 100, and the first is taken. Without a record the result is undefined,
  // which fails the match below and leads to another try.
  const cow = (number: string) =>
    app.records.server
      .records('TORV_GENERIC_TREATMENTS', 10234)
      .filter(({ animalKestrow }) => (animalKestrow as Animal).animal.animalCode === number)
      .sort((one, other) => Number(other['lastUpdatedDate']) - Number(one['lastUpdatedDate']))[0];
  // The app sends its records in its own time after the connection is back, so all four checks are
  // repeated together until they pass or 30 seconds are over.
  await vi.waitFor(
    () => {
      // One dose was there before; the two given offline make three.
      expect(cow('87')).toMatchObject({ status: 'Withholding', treatmentDoses: { length: 3 } });
      expect(cow('133')).toMatchObject({ status: 'Completed', threeTitter: 'Yes' });
      expect(cow('322')).toMatchObject({ status: 'Sold' });
      // A removal reaches the server as a change to the record, which stays there.
      expect(cow('28')).toMatchObject({ active: false });
    },
    { timeout: 30_000 },
  );
  expect(app.faults).toEqual([]);
  await app.close();
});

it('treats a cow with another drug, after her number was corrected and an answer was missing', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { answer, press, opened, fill, choose, pick, row, sees, tab } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await row('87').open();
  await press('EDIT');
  await fill('Animal ID', '78');
  await press('Next');
  // Leaves a required answer empty on purpose. After the question about the drug, the focus must
  // go to this field, and saving works once it is filled.
  await fill('Meat Withholding (Days)', '');
  await choose('Treatment', 'Udrelin 24');
  await sees('Was Cow 78 really given Clarivane LC?');
  await answer('Yes, and now another drug');
  await app.page.locator('label:focus', { hasText: 'Meat Withholding' }).waitFor();
  await fill('Meat Withholding (Days)', '30');
  await press('Save');
  await opened('ADD TREATMENT');
  // Only the new treatment is given up. The corrected number was saved before it, so the page of
  // cow 78 opens.
  await press('CANCEL');
  await answer('Yes');
  await opened('COW 78');
  await sees('Give 2nd Dose');

  await press('EDIT');
  await press('Next');
  await choose('Treatment');
  await fill('Search', 'other');
  await pick('Other');
  // With this answer the same record gets the other drug, so no form for a new treatment opens and
  // the focus moves to the description that "Other" needs.
  await answer('No, Correct the Record');
  await app.page.locator('label:focus-within', { hasText: 'Description' }).waitFor();
  await press('CANCEL');
  await opened('COW 78');

  await app.goOffline();
  await press('EDIT');
  await press('Next');
  await choose('Treatment', 'Udrelin 24');
  await answer('Yes, and now another drug');
  await opened('ADD TREATMENT');
  await press('Next');
  await press('Populate with last treatment');
  await press('Save');
  await sees('Give 1st Dose');
  await press('Back');
  await opened('ANIMAL TREATMENTS');
  // The new treatment must show in the list while it can't have reached the server.
  expect(await row('78').text()).toContain('Udrelin 24');
  await tab('Withholding');
  await sees('In Withholding');
  expect(await row('78').text()).toContain('Estimated Return to Vat');
  expect(app.faults).toEqual([]);
  await app.close();
});

interface Animal {
  animal: { animalCode: string | null };
}
