import { TestBed } from '@angular/core/testing';

import { AppError } from '@/core/errors/app-error';
import { removal } from '@/actions/removal';
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { asNew, type Edit } from '@/records/merge/edit';
import { Paddock } from '@/records/paddock';
import { ProductCabinetEntry } from '@/records/products';
import { FarmService } from '@/server/farm-data/farm.service';
import { AnsweredApp } from '@/testing/answered-app';
import { signIn } from '@/testing/signed-in';
import { nowIs } from '@/testing/treatments';

import { type FormDefinition } from './form-definition';

/** Others refer to its records, so the server has to know them first. */
const paddocks: RecordScreens<Paddock> = {
  listName: 'paddocks',
  detailPage: () => wayTo('PaddocksListPage'),
};
const paddockEntry = {
  of: paddocks,
  create: (farmId) => new Paddock(farmId),
  fieldNames: ['name'],
  defaults: () => ({ name: '' }),
  removal: removal({ of: paddocks, ifRefused: 'drop' }, () => ({ modalMessage: 'Really?' })),
} satisfies FormDefinition<Paddock>;

let app: AnsweredApp;
const stored = async () => (await TestBed.inject(FarmService).load('paddocks')).map(({ name }) => name);

beforeEach(async () => {
  app = await AnsweredApp.open(nowIs('5 Jun 16:30'));
});

it('stores nothing that the server refuses, and then takes one record after the other', async () => {
  const form = app.openForm(paddockEntry);
  form.answer({ name: 'North' });
  app.refuse();
  await form.save();
  expect(await stored()).toEqual([]);

  app.server.offline = true;
  await form.save({ startsAgain: true });
  expect([form.answers(), form.added()]).toEqual([{ name: '' }, 1]);
  form.answer({ name: 'South ' });
  await form.save();
  expect(await stored()).toEqual(['North', 'South']);
  expect([app.news, app.went]).toEqual([['alert'], ['PaddocksListPage']]);
});

it('lets no page ask for more than its kind says, or an edit would open without what is stored', () => {
  const form = app.openForm(paddockEntry);
  expectTypeOf(form.fields).toHaveProperty('name');
  expectTypeOf(form.fields).not.toHaveProperty('blockArea');
  // @ts-expect-error The compiler holds several answers at once to it, too.
  form.answer({ name: 'North', blockArea: 3 });
});

it('opens while its person has no farm, and saves once there is one', async () => {
  const farmService = TestBed.inject(FarmService);
  await signIn([]);
  await farmService.loadCurrentFarmSummary(true);
  const form = app.openForm(paddockEntry);
  expect(await form.lists(['paddocks']).load()).toEqual([[]]);
  form.answer({ name: 'North' });
  await form.save();
  expect(app.news).toEqual(['alert']);
  await signIn();
  await farmService.updateCurrentFarm();
  await form.save();
  expect(await stored()).toEqual(['North']);
});

it('knows its own farm, whichever one is chosen meanwhile', async () => {
  const farmService = TestBed.inject(FarmService);
  await signIn([{ id: 100 }, { id: 200 }]);
  const [here, there] = [100, 200].map((farm) =>
    Object.assign(new Paddock(farm), { name: `Paddock of ${farm}` }),
  );
  for (const paddock of [here, there]) await farmService.saveAndSubmit({ paddocks: [asNew(paddock)] });
  for (const [given, name] of [
    [undefined, 'Paddock of 100'],
    [there, 'Paddock of 200'],
  ] as const) {
    const [paddocks] = await app.openForm(paddockEntry, given).lists(['paddocks']).load();
    expect(paddocks.map((paddock) => paddock.name)).toEqual([name]);
  }
});

it('leaves a name with a blank alone that nobody has typed here, or it would replace a new one', async () => {
  const paddock = Object.assign(new Paddock(100), { name: 'North ' });
  const save = (edit: Edit) => TestBed.inject(FarmService).saveAndSubmit({ paddocks: [edit] });
  await save(asNew(structuredClone(paddock)));
  const form = app.openForm(paddockEntry, paddock);
  await save({ record: { ...paddock, name: 'South' } as Paddock, seen: [paddock] });
  await form.save();
  expect(await stored()).toEqual(['South']);
});

it('sends what a record names before the record', async () => {
  const sent: string[] = [];
  app.server.answer('/v2/Feed/Post', ({ payloads: [{ method }] }) => {
    sent.push(method.name);
    return { responseCode: '0', payload: [{ successful: true, result: {} }] };
  });
  const form = app.openForm(paddockEntry);
  await form.save({ saveFirst: () => ({ productCabinetEntries: [new ProductCabinetEntry(100, 'Urea')] }) });
  expect(sent).toEqual(['upsertPaddock', 'upsertProductCabinetEntry']);
});

it('can still be changed when the server refused to let it go', async () => {
  const paddock = Object.assign(new Paddock(100), { name: 'North' });
  await TestBed.inject(FarmService).saveAndSubmit({ paddocks: [asNew(structuredClone(paddock))] });
  const form = app.openForm(paddockEntry, paddock);
  app.refuse();
  app.yes();
  await form.remove();
  expect([app.news, app.went]).toEqual([['alert'], []]);

  app.server.offline = true;
  form.answer({ name: 'North 2' });
  await form.save();
  expect(await stored()).toEqual(['North 2']);
  expect(app.went).toEqual(['back']);
});

describe('A record with a name', () => {
  const named: FormDefinition<Paddock> = {
    ...paddockEntry,
    naming: {
      among: 'paddocks',
      taken: (name) => `There is a "${name}"`,
      renaming: (name) => ({ modalMessage: `Call it "${name}"?`, confirmText: 'Yes', cancelText: 'No' }),
    },
  };
  const call = async (name: string, given?: Paddock) => {
    const form = app.openForm(named, given);
    form.answer({ name });
    await form.save();
    return form;
  };
  const loadFirst = async () => (await TestBed.inject(FarmService).load('paddocks'))[0];

  beforeEach(async () => {
    app.server.offline = true;
    await call('North');
  });

  it('has it alone', async () => {
    await call(' north');
    expect(app.asked).toMatchObject([
      { page: 'OkModalPage', params: { modalTitle: 'ALREADY EXISTS', modalMessage: 'There is a " north"' } },
    ]);
    await call('South');
    expect(await stored()).toEqual(['North', 'South']);
  });

  it('gets a new one after a question', async () => {
    app.no();
    const form = await call('NORTH', await loadFirst());
    expect(await stored()).toEqual(['North']);
    app.yes();
    await form.save();
    expect(await stored()).toEqual(['NORTH']);
    expect(app.asked.map(({ params }) => params.modalTitle)).toEqual(['UPDATE', 'UPDATE']);
    await call('NORTH', await loadFirst());
    expect(app.asked).toHaveLength(2);
  });

  it('can be changed though another has it, too, as long as the name is left alone', async () => {
    const twin = Object.assign(new Paddock(100), { name: 'North' });
    await TestBed.inject(FarmService).saveAndSubmit({ paddocks: [asNew(twin)] });
    await app.openForm(named, twin).save();
    expect([app.asked, app.went.at(-1)]).toEqual([[], 'back']);
  });

  it('is no other than itself after a save that stored it and then failed', async () => {
    const form = app.openForm(named);
    form.answer({ name: 'South' });
    const refused = () => Promise.reject(new AppError());
    await form.save({ afterwards: refused });
    await form.save();
    expect(await stored()).toEqual(['North', 'South']);
    expect(app.asked).toEqual([]);
  });
});
