/*
 * Takes drench records through their life in the app, from a new mob on a phone without a
 * connection to mobs that are returned, changed and removed. The first flow ends at the record
 * server, where it checks the stored record; the second stays on the screen and follows each mob
 * from tab to tab.
 */
import { closeBrowser, openApp } from '../app.ts';
import { FakePhone } from '../phone/fake-phone.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('records a drench in the shed, gives its doses, and sends it all when there is a connection', async () => {
  const app = await openApp({ device: new FakePhone() });
  const { answer, press, opened, fill, choose, sees } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await opened('VANTELLE');
  await app.goOffline();
  await press('Record');
  await press('Drenches');
  await fill('Group/Mob Name', 'Run-off mob');
  for (const cow of ['407', '12']) {
    // The text is typed to whatever has the focus, so each cow needs its own press first to get a
    // field.
    await press('Cow +');
    await app.page.keyboard.type(cow);
  }
  await press('Next');
  await choose('Drench', 'Levamax Oral');
  await fill('Amount per Cow (ml)', '20');
  await fill('Number of Doses per Cow', '2');
  await press('72');
  await choose('Milk Withholding');
  await fill('Milk Withholding Period', '4');
  await press('Days');
  await press('Continue');
  await fill('Meat Withholding (Days)', '10');
  await press('Save');

  await opened('Run-off mob');
  // Each dose takes three steps: its button, the half of the day, and a confirmation with the same
  // caption as the button.
  for (const [dose, half] of [
    ['Give 1st Dose', 'AM'],
    ['Give 2nd Dose', 'PM'],
  ]) {
    await press(dose);
    await answer(half);
    await answer(dose);
  }
  await sees('Do you want to complete treatment for "Run-off mob"?');
  await press('Complete');
  await sees('Withholding for 4 days');

  await app.goOnline();
  const sent = () =>
    app.records.server
      .records('TORV_DRENCHES_TREATMENTS', 10234)
      .filter(({ mobName }) => mobName === 'Run-off mob');
  // Sending goes on in the background after the connection is back, so the server is asked again
  // and again. Saving, two doses and the completion must arrive as one record, not as four.
  await vi.waitFor(() => expect(sent()).toHaveLength(1));
  // The cows were entered as 407 and 12 but are expected in ascending order. Typed texts have
  // become values: "4" with Days is the number 4, and the 72 button is "72 hr".
  expect(sent()[0]).toMatchObject({
    animals: [{ animalCode: 12 }, { animalCode: 407 }],
    drug: { name: 'Levamax Oral' },
    treatmentInterval: '72 hr',
    milkingWithholdingPeriod: 4,
    status: 'Withholding',
    treatmentDoses: [{ active: true }, { active: true }],
  });
  await app.close();
});

it('brings one mob back to the vat, changes another, and removes a third', async () => {
  const app = await openApp();
  const { press, opened, fill, row, sees, tab } = screensOf(app);
  await signIn(app, 'aroha', 'totara');
  await press(/Drench to Mark as Clear/);
  await opened('DRENCHES');
  // Checked before the swipe, since only a mob whose withholding is over should be offered for
  // return.
  expect(await row('Colts').text()).toContain('Ready to Be Returned to Vat');
  await row('Colts').swipe('Return to Vat');
  await press('Return');
  await tab('Returned');
  await row('Colts').open();
  await sees('Returned to Vat:');
  await press('Back');

  await tab('Treating');
  await row('Bulls').open();
  await press('EDIT');
  // The new name also proves the later steps: the page has to open under it, and it has to vanish
  // from the list after the removal.
  await fill('Group/Mob Name', 'Old bulls');
  await press('Next');
  await press('Vet');
  await press('Save');
  await opened('Old bulls');
  await press('EDIT');
  await press('REMOVE');
  await press('Remove');
  await opened('DRENCHES');
  await app.page.getByText('Old bulls').waitFor({ state: 'detached' });
  expect(app.faults).toEqual([]);
  await app.close();
});
