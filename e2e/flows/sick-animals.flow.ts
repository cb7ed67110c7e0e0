/*
 * Plays two people working on one sick cow at the same time and checks which change wins. Aroha's
 * phone reports the cow and adds a treatment; the other phone marks her as culled from the older
 * state and saves last. After a sync the server must still show her as treated and withheld, and
 * Aroha's list must give an estimated return to the vat.
 */
import { closeBrowser, openApp, openPhone, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('keeps a cow withheld who was found sick and is treated, though somebody else has just culled her', async () => {
  const app = await openApp({ viewport: smallPhone });
  const recordsOfCow = () =>
    app.records.server.records('TORV_GENERIC_TREATMENTS', 10234).filter(({ animalKestrow, disease }) => {
      const { animalCode } = (animalKestrow as { animal: { animalCode: string } }).animal;
      return animalCode === '12' && (disease as { name: string }).name === 'Lameness';
    });
  const aroha = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await app.goOffline();
  await aroha.press('Record');
  await aroha.press('Observed Sick/Mortality');
  await aroha.opened('ADD SICK/MORTALITY');
  await aroha.fill('Animal ID', '12');
  await aroha.choose('Disease/Condition', 'Lameness');
  await aroha.press('Save');
  await aroha.opened('Cow 12');
  await app.goOnline();
  // The other phone starts only once the record is on the server, because its list of sick animals
  // has to show cow 12.
  await vi.waitFor(() => expect(recordsOfCow()).toMatchObject([{ outcome: 'Sick' }]), { timeout: 30_000 });

  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');
  await tane.press(/Sick Animals Observed/);
  await tane.row('12').swipe('Record Outcome');
  // Chosen but not saved yet: the Save comes after the treatment is complete, so this outcome
  // rests on a state that is out of date by then.
  await tane.press('Culled');

  await aroha.press('Add Treatment');
  await aroha.press('Next');
  await aroha.choose('Treatment', 'Udrelin 24');
  await aroha.choose('Dose');
  await aroha.fill('Dose Amount per Cow', '1');
  await aroha.press('tube');
  await aroha.fill('Number of Doses per Cow', '1');
  await aroha.press('Continue');
  await aroha.choose('Method', 'Intra-mammary');
  await aroha.choose('Milk Withholding');
  await aroha.fill('Milk Withholding Period', '4');
  await aroha.press('Days');
  await aroha.press('No');
  await aroha.press('Continue');
  await aroha.fill('Meat Withholding (Days)', '10');
  await aroha.press('Farm');
  await aroha.press('Save');
  await aroha.opened('COW 12');
  await aroha.press('Give 1st Dose');
  await aroha.answer('Give 1st Dose');
  await aroha.answer('Complete');
  await aroha.sees('Withholding for 4 days');

  await tane.press('Save');
  await app.page.locator('page-treatment-detail').getByRole('button', { name: 'Diary' }).click();
  await aroha.tab('Timeline');
  await aroha.press(/^Last Sync/);
  // One record is expected, so observation and treatment share it. The outcome 'Treatment Added'
  // shows that the late 'Culled' has not replaced it.
  await vi.waitFor(() =>
    expect(recordsOfCow()).toMatchObject([
      { outcome: 'Treatment Added', status: 'Withholding', treatmentDoses: [{ active: true }] },
    ]),
  );
  await aroha.tab('Recordings');
  await aroha.press('Animals');
  await aroha.press('Animal Treatments');
  await aroha.tab('Withholding');
  expect(await aroha.row('12').text()).toContain('Estimated Return to Vat');
  expect([...app.faults, ...other.faults]).toEqual([]);
  await other.close();
  await app.close();
});
