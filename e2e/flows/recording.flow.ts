/*
 * Takes cow treatments through the form from end to end and compares what was entered with the
 * records on the server. The first test saves offline for three cows and counts the posts after
 * reconnecting; the second makes the server refuse the first save; the third has two phones change
 * one record. `treated` is the shared yardstick: it picks the records of one cow and one drug on
 * farm 10234, so other treatments on the server don't disturb the comparison.
 */
import { closeBrowser, openApp, type OpenApp, openPhone, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

/** What the server holds of a cow's treatments with a drug. */
function treated({ records }: OpenApp, cow: string, drug: string) {
  return records.server.records('TORV_GENERIC_TREATMENTS', 10234).filter((record) => {
    const { animal } = record['animalKestrow'] as { animal: { animalCode: string; birthId: string } };
    // Either code will do, so that a cow entered by Birth ID is found as well as one entered by
    // Animal ID.
    return (
      [animal.animalCode, animal.birthId].includes(cow) && (record['drug'] as { name: string }).name === drug
    );
  });
}

it('treats three cows without a connection, and sends them in one go', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { press, answer, opened, fill, choose, row, sees, tab } = screensOf(app);
  const posts: { payloads: unknown[] }[] = [];
  // Listens from before the sign-in, so a post sent too early, or a second one, would be counted
  // as well.
  app.page.on('request', (request) => {
    if (request.url().endsWith('/v2/Feed/Post')) posts.push(request.postDataJSON());
  });
  await signIn(app, 'aroha', 'totara');
  await app.goOffline();

  await press('Record');
  await press('Animal Treatments');
  await choose('Disease/Condition', 'Mastitis');
  await fill('Animal ID', '407');
  await press('Left front');
  for (const cow of ['408', '245']) {
    await press('Add Another Cow');
    await app.page.keyboard.type(cow);
  }
  await press('Next');
  await choose('Treatment', 'Udrelin 24');
  await choose('Dose');
  await fill('Dose Amount per Cow', '1');
  await press('tube');
  await fill('Number of Doses per Cow', '2');
  await press('12');
  await press('Continue');
  await choose('Method', 'Intra-mammary');
  await choose('Milk Withholding');
  await fill('Milk Withholding Period', '2');
  await press('Days');
  await press('No');
  await press('Continue');
  await fill('Meat Withholding (Days)', '10');
  await press('Farm');
  // The second tap of the double click must not save the cows again: one post with three payloads
  // is expected further down.
  await app.page.getByRole('button', { name: 'Save' }).dblclick();

  await opened('COWS 407, 408, 245');
  for (const [dose, half] of [
    ['Give 1st Dose', 'AM'],
    ['Give 2nd Dose', 'PM'],
  ]) {
    await press(dose);
    await answer(half);
    await answer(dose);
  }
  await answer('Complete');
  await app.page.locator('page-treatment-detail').getByRole('button', { name: 'Diary' }).click();
  await tab('Recordings');
  await press('Animals');
  await press('Animal Treatments');
  await tab('Withholding');
  const [one, other, inTwoTreatments] = await Promise.all(
    ['407', '408', '245'].map((cow) => row(cow).text()),
  );
  expect(one).toMatch(/^407 \| Mastitis \| Estimated Return to Vat \| .* [AP]M$/);
  // Cow 408 got the same treatment as 407, so the two rows may differ in the number only. Cow 245
  // has to differ in more than that.
  expect(other).toBe(one.replace('407', '408'));
  expect(inTwoTreatments).not.toBe(one.replace('407', '245'));

  await app.goOnline();
  await vi.waitFor(() => expect(posts).toHaveLength(1));
  expect(posts[0].payloads).toHaveLength(3);
  await sees('Animal Treatments');
  // 'Left front' was pressed while 407 was the only cow entered, so the area belongs to her, and
  // the cows added afterwards have none.
  for (const [cow, affectedAreas] of [
    ['407', ['Left Front']],
    ['408', []],
    ['245', []],
  ] as const) {
    // An array in `toMatchObject` has to agree in length: each cow has exactly one such record,
    // and `[{}, {}]` asks for two doses without saying what is in them.
    expect(treated(app, cow, 'Udrelin 24')).toMatchObject([
      {
        disease: { name: 'Mastitis' },
        affectedAreas,
        status: 'Withholding',
        administeredBy: 'Farm',
        amountPerDose: 1,
        treatmentAmountType: 'Tube(s)',
        numberOfDoses: 2,
        treatmentInterval: '12 hr',
        milkingWithholdingPeriod: 2,
        milkingWithholdingType: 'Days',
        extendWhpBy24Hrs: 'No',
        meatWithholdingPeriod: 10,
        method: 'Intra-mammary',
        treatmentDoses: [{}, {}],
      },
    ]);
  }
  await app.close();
});

it('takes what no list has, and keeps the form when the server refuses it', async () => {
  const app = await openApp();
  const { press, answer, opened, fill, choose, pick, sees } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await press('Record');
  await press('Animal Treatments');
  await choose('Disease/Condition', 'Other');
  // The cursor waits where "Other" has to be described.
  await opened('ADD TREATMENT');
  await app.page.keyboard.type('Swollen hock');
  await press('Birth ID');
  await app.page.keyboard.type('kbwd229');
  await press('Next');
  await choose('Treatment');
  await fill('Search', 'other');
  await pick('Other');
  await fill('Description', 'Cold hosing');
  await choose('Dose');
  await fill('Dose Amount per Cow', '1');
  await press('bag');
  await fill('Number of Doses per Cow', '1');
  await press('Continue');
  await choose('Method', 'Topical');
  await choose('Milk Withholding');
  await fill('Milk Withholding Period', '0');
  await press('Continue');
  await fill('Meat Withholding (Days)', '0');
  await press('Vet');
  // One refusal only: the first Save meets it, and the second, pressed without filling in anything
  // again, goes through.
  app.records.server.makeTrouble({ what: 'refuse-records', path: '/v2/Feed/Post', times: 1 });
  await press('Save');
  await sees('Our server has refused this change, so it is not saved. Please try again.');
  await answer('OK');
  await press('Save');
  await opened('COW KBWD-22-9');
  expect(treated(app, 'KBWD-22-9', 'Other')).toMatchObject([
    { disease: { name: 'Other' }, otherDiseaseDetail: 'Swollen hock', otherDrugDetail: 'Cold hosing' },
  ]);
  await app.close();
});

it('starts from the last treatment with a drug, and changes a record that somebody else goes on with', async () => {
  const app = await openApp();
  const aroha = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await aroha.press('Record');
  await aroha.press('Animal Treatments');
  await aroha.choose('Disease/Condition', 'Mastitis');
  await aroha.fill('Animal ID', '407');
  await aroha.press('Next');
  await aroha.choose('Treatment');
  await aroha.fill('Search', 'quarta');
  await aroha.pick('Quartamast Forte');
  await aroha.press('Populate with last treatment');
  await aroha.press('Save');
  await aroha.opened('COW 407');
  // Neither number was typed in this test; both came with the last treatment.
  expect(treated(app, '407', 'Quartamast Forte')).toMatchObject([
    { numberOfDoses: 2, meatWithholdingPeriod: 21 },
  ]);
  const cabinet = app.records.server.records('TORV_DRUG_CABINET', 10234);
  expect(cabinet.filter(({ drug }) => (drug as { name: string }).name === 'Quartamast Forte')).toHaveLength(
    1,
  );

  await aroha.press('EDIT');
  const other = await openPhone(app.records);
  const tane = screensOf(other);
  await signIn(other, 'tane', 'gumboot');
  await tane.press(/Animals to be Treated/);
  await tane.row('407').swipe('Give 1st Dose');
  await tane.answer('Give 1st Dose');
  const treatment = () => treated(app, '407', 'Quartamast Forte');
  // The dose has to be on the server before her phone downloads again, or the open form would have
  // no change by somebody else to cope with.
  await vi.waitFor(() => expect(treatment()).toMatchObject([{ treatmentDoses: [{}] }]));

  // Her phone hears of the dose while the form is open.
  await app.goOffline();
  // Waiting starts before the connection returns, since a response that came earlier than the wait
  // would be missed. The promise itself is awaited only after `goOnline`.
  const download = app.page.waitForResponse(/Feed\/List/);
  await app.goOnline();
  await download;
  await aroha.press('Left back');
  await aroha.press('Next');
  await aroha.press('Vet');
  await aroha.press('Save');
  await aroha.opened('COW 407');
  await aroha.sees('Give 2nd Dose');
  // Both sides have to survive: her area and her 'Vet', and the dose that was given while her form
  // was open.
  expect(treatment()).toMatchObject([
    { affectedAreas: ['Left Back'], administeredBy: 'Vet', treatmentDoses: [{}] },
  ]);
  expect([...app.faults, ...other.faults]).toEqual([]);
  await other.close();
  await app.close();
});
