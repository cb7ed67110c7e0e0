/*
 * Enters two paddocks, a product and a spreading that uses them while offline, then goes online
 * and looks at what the server received. The spreading refers to the others by externalGUID, so
 * they have to reach the server before it. The order is read from lastChanged on the server's
 * records.
 */
import { closeBrowser, openApp, smallPhone } from '../app.ts';
import { screensOf } from '../screens.ts';
import { signIn } from '../sign-in.ts';

afterAll(closeBrowser);

it('records in the field what was spread on new paddocks with a new product, and the server hears of these first', async () => {
  const app = await openApp({ viewport: smallPhone });
  const { choose, fill, opened, press, sees, tick } = screensOf(app);
  await signIn(app);
  await app.goOffline();

  await press('Record');
  await press('Paddocks');
  await fill('Number/Name', 'Creek 1');
  await fill('Size (Hectares)', '2');
  await press('Save and Add Another');
  // The button is disabled again once the first paddock is saved; only then is the second one
  // typed.
  await app.page.locator('[aria-disabled=true]', { hasText: 'Save and Add Another' }).waitFor();
  await fill('Number/Name', 'Creek 2');
  await fill('Size (Hectares)', '4');
  await press('Save');
  await opened('PADDOCKS');

  await press('My Farm');
  await press('Your Products');
  await press('Fertiliser Products');
  await press('Add Custom Product');
  await fill('Name', 'Shed Sweepings');
  await fill('Nitrogen (N) %', '10');
  await press('Save');
  await opened('YOUR FERT PRODUCTS');

  await press('Record');
  await press('Fertiliser/Effluent');
  for (const name of ['Creek 1', 'Creek 2', 'Paddock 1', 'Paddock 2', 'Paddock 3']) await tick(name);
  await press('Next');
  await choose('Product', 'Shed Sweepings');
  await press('Rate Applied');
  await fill('Rate Applied (kg/ha)', '100');
  // 100 kg/ha making 1,380 kg means 13.8 ha: 2 + 4 for the new paddocks and 7.8 for the other
  // three. Nitrogen at 10% of 100 is 10.00 kg/ha.
  await sees('1,380');
  await sees('10.00');
  await press('Amount Applied');
  // The same sum backwards: 1.38 t over 13.8 ha is 100.00 kg/ha again.
  await fill('Amount Applied', '1.38');
  await press('t');
  await sees('100.00');
  await press('Save');
  await opened('Shed Sweepings');

  await app.goOnline();
  const { server } = app.records;
  const sent = () =>
    server.records('TORV_FERTILISER_APPLICATIONS', 10234).find(({ amountApplied }) => amountApplied === 1.38);
  await vi.waitFor(
    () => expect(sent()).toMatchObject({ amountUnit: 't', paddocks: Array(5).fill({ active: true }) }),
    {
      timeout: 30_000,
    },
  );
  const named = [
    ...server
      .records('TORV_FERTILISER_PRODUCTS_CUSTOM', 10234)
      .filter(({ name }) => name === 'Shed Sweepings'),
    ...server.records('TORV_PADDOCKS', 10234).filter(({ name }) => String(name).startsWith('Creek')),
  ];
  const { product, paddocks, lastChanged } = sent() as never as SentApplication;
  const names = [product.externalGUID, ...paddocks.map(({ paddockExternalGUID }) => paddockExternalGUID)];
  // One product and two paddocks, each known to the spreading by its id. A fourth record, such as
  // a paddock sent twice, would fail.
  expect(named.map(({ externalGUID }) => names.includes(externalGUID as string))).toEqual([true, true, true]);
  for (const { lastChanged: earlier } of named) expect(earlier).toBeLessThan(lastChanged);
  expect(app.faults).toEqual([]);
  await app.close();
});

interface SentApplication {
  product: { externalGUID: string };
  paddocks: { paddockExternalGUID: string }[];
  lastChanged: number;
}
