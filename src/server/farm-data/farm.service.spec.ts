import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { asNew } from '@/records/merge/edit';
import { type FarmSummary } from '@/records/farm-summary';
import { feedKeys } from '@/records/feed-keys';
import { type AnyRecord } from '@/records/feed-object-base';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { type FakeServer } from '@/testing/fake-server';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { FarmService } from './farm.service';
import { FarmUsersService } from './farm-users.service';

let farmService: FarmService;
let server: FakeServer;
let storage: SessionStorageService;
let selected: FarmSummary[];

beforeEach(async () => {
  server = await emptyDevice();
  farmService = TestBed.inject(FarmService);
  storage = TestBed.inject(SessionStorageService);
  selected = [];
  TestBed.inject(EventService).subscribe('farmSelector:selected', (farm) => selected.push(farm));
});

describe('current farm', () => {
  const farms = [{ id: 300 }, { id: 100, userFarmName: 'Home', globalFarmName: 'Main' }, { id: 200 }];

  it.each([
    [null, 100],
    [200, 200],
    [999, 100],
  ])('after the choice of %s is %s', async (choice, farmId) => {
    await signIn(farms);
    await farmService.saveSelectedFarmId(choice);
    const [one, other] = await Promise.all([
      farmService.loadCurrentFarmSummary(),
      farmService.loadCurrentFarmSummary(),
    ]);
    expect(one?.id).toBe(farmId);
    expect(other).toBe(one);
  });

  it('is forgotten at sign-out, but the choice comes back with the user', async () => {
    await signIn(farms);
    await farmService.selectFarmById(200);
    expect(selected.map(({ id }) => id)).toEqual([200]);

    TestBed.inject(EventService).publish('user:logout-immediate');
    await vi.waitFor(async () => expect(await farmService.loadCurrentFarmSummary()).toBeUndefined());
    expect(await farmService.load('paddocks')).toEqual([]);

    await signIn(farms, 8);
    expect((await farmService.loadCurrentFarmSummary(true))?.id).toBe(100);
    await signIn(farms);
    expect((await farmService.loadCurrentFarmSummary(true))?.id).toBe(200);
  });

  it('gives way to another when a download no longer lists it', async () => {
    await signIn(farms);
    await farmService.selectFarmById(200);
    selected = [];

    await signIn([{ id: 300 }, { id: 200, userFarmName: 'Renamed' }]);
    await farmService.updateCurrentFarm();
    expect(await farmService.loadCurrentFarmDisplayName()).toBe('200 Renamed');
    expect(selected).toEqual([]);

    await signIn([{ id: 400 }, { id: 300 }]);
    await farmService.updateCurrentFarm();
    expect(selected.map(({ id }) => id)).toEqual([300]);
  });

  it('is the chosen one whenever that is listed, and a change that nobody asked for is told', async () => {
    const told: (number | undefined)[][] = [];
    const tell = (...changed: (FarmSummary | undefined)[]) => told.push(changed.map((farm) => farm?.id));
    TestBed.inject(EventService).subscribe('farmSelector:replaced', tell);
    const comes = async (...ids: number[]) => {
      await signIn(ids.map((id) => ({ id })));
      await farmService.updateCurrentFarm();
      return (await farmService.loadCurrentFarmSummary())?.id;
    };
    await signIn(farms);
    await farmService.selectFarmById(200);
    expect([await comes(100, 300), await comes(300), await comes(100, 200, 300)]).toEqual([100, 300, 200]);
    expect(told).toEqual([
      [200, 100],
      [100, 300],
      [300, 200],
    ]);

    await comes(100, 300);
    await farmService.selectFarmById(300);
    expect(await comes(100, 200, 300)).toBe(300);
    expect(told).toHaveLength(4);
    expect((await farmService.loadCurrentFarmSummary(true))?.id).toBe(300);
    await comes();
    await comes();
    expect(told.slice(4)).toEqual([[300, undefined]]);
  });

  it('is the first again after a download has left that out, if nobody has chosen another', async () => {
    await signIn(farms);
    const first = await farmService.loadCurrentFarmSummary();
    for (const listed of [farms.filter(({ id }) => id !== first?.id), farms]) {
      await signIn(listed);
      await farmService.updateCurrentFarm();
    }
    expect(await farmService.loadCurrentFarmSummary()).toEqual(first);
  });

  it.each([
    ['the one that was chosen', farms, 200],
    ['the first', [{ id: 400 }, { id: 300 }], 300],
  ])('is %s again when a download brings farms after one without any', async (_, returned, farmId) => {
    await signIn(farms);
    await farmService.selectFarmById(200);
    selected = [];
    await signIn([]);
    await farmService.updateCurrentFarm();
    expect(await farmService.loadCurrentFarmSummary()).toBeUndefined();
    expect(selected).toEqual([]);

    await signIn(returned);
    await farmService.updateCurrentFarm();
    expect((await farmService.loadCurrentFarmSummary())?.id).toBe(farmId);
    expect(selected.map(({ id }) => id)).toEqual([farmId]);
  });

  it.each([
    ['farms', farms],
    ['no farm', []],
  ])('is none after the sign-out of who had %s, whatever a late download brings', async (_, before) => {
    await signIn(before);
    await farmService.loadCurrentFarmSummary();
    const updating = farmService.updateCurrentFarm();
    TestBed.inject(EventService).publish('user:logout-immediate');
    await signIn(farms);
    await updating;
    await farmService.updateCurrentFarm();
    expect(await farmService.loadCurrentFarmSummary()).toBeUndefined();
    expect(selected).toEqual([]);
  });

  it('stays when a farm is asked for that the user may not see', async () => {
    await signIn(farms);
    await farmService.selectFarmById(999);
    expect((await farmService.loadCurrentFarmSummary())?.id).toBe(100);
    expect(selected).toEqual([]);
  });

  it('has a name for the screen', async () => {
    await signIn(farms);
    expect(await farmService.loadCurrentFarmDisplayName()).toBe('100 Home');
    expect(farmService.formatFarm({ id: 123 })).toBe('123');
    expect(farmService.formatFarm({ id: 123, globalFarmName: 'Main' })).toBe('123 Main');
    expect(farmService.formatFarm(undefined)).toBe('');
  });
});

describe('loaders', () => {
  const store = (key: string, property: string, records: Record<string, object | null>) =>
    storage.saveValue(key, { farmId: 100, [property]: records });
  const names = (records: AnyRecord[]) => records.map(({ externalGUID }) => externalGUID);

  beforeEach(() => signIn());

  it('tell treatments from findings of sickness', async () => {
    await store('feed:TORV_GENERIC_TREATMENTS:100', 'animalTreatments', {
      treated: { externalGUID: 'treated', active: true, status: 'Cleared' },
      both: { externalGUID: 'both', active: true, outcome: 'Treatment Added' },
      died: { externalGUID: 'died', active: true, outcome: 'Died' },
      removed: { externalGUID: 'removed', active: false },
      old: { externalGUID: 'old' },
    });

    const treatments = await farmService.load('animalTreatments');
    expect(names(treatments)).toEqual(['treated', 'both', 'old']);
    expect(treatments[0]).toMatchObject({ status: 'Withholding', milkingWithholdingType: 'Milkings' });
    expect(names(await farmService.load('sickAndDiseased'))).toEqual(['both', 'died']);
    expect(names(await farmService.load('animalTreatmentsOrSickAndDiseased'))).toEqual([
      'treated',
      'both',
      'died',
      'old',
    ]);
  });

  it('make records whole, as they were stored and as the server answers', async () => {
    const odd = { externalGUID: 'odd', active: true, animalKestrow: null, treatmentDoses: null };
    await store('feed:TORV_GENERIC_TREATMENTS:100', 'animalTreatments', { nothing: null, odd });
    const [treatment, ...others] = await farmService.load('animalTreatments');
    expect(others).toEqual([]);
    const whole = { animalKestrow: { farm: { idFarmLogical: 100 }, animal: {} }, treatmentDoses: [] };
    expect(treatment).toMatchObject(whole);

    server.answer('/v2/Feed/Post', {
      responseCode: '0',
      payload: [{ successful: true, result: { object: odd } }],
    });
    expect(await farmService.saveUnlessRefused('animalTreatments', [asNew(treatment)])).toMatchObject([
      whole,
    ]);
  });

  it('leave out what was removed, cancelled or belongs to another paddock', async () => {
    await store('feed:TORV_PADDOCKS:100', 'paddocks', {
      A: { externalGUID: 'A', active: true },
      B: { externalGUID: 'B', active: false },
    });
    await store('feed:TORV_PADDOCK_NOTES:100', 'paddockNotes', {
      1: { externalGUID: '1', active: true, paddock: { paddockExternalGUID: 'A' } },
      2: { externalGUID: '2', active: true, paddock: { paddockExternalGUID: 'B' } },
    });
    await store('feed:TORV_FEED_DOCKETS:100', 'feedDockets', { 1: {}, 2: { cancelled: true } });
    await store('feed:TORV_FEP_ACTIONS:100', 'fepActions', {
      5: { active: true, sourceStatus: 'Open' },
      6: { active: true, sourceStatus: 'Cancelled' },
    });

    expect(names(await farmService.load('paddocks'))).toEqual(['A']);
    expect(names(await farmService.load('paddocks', { includeInactive: true }))).toEqual(['A', 'B']);
    expect(names(await farmService.loadPaddockNotes('A'))).toEqual(['1']);
    expect(await farmService.load('feedDockets')).toHaveLength(1);
    expect(await farmService.load('fepActions')).toHaveLength(1);
  });

  it('put the co-operative’s products, also withdrawn ones, before the farm’s own', async () => {
    const catalogue = 'feed:TORV_FEED_PRODUCTS_GLOBAL:';
    for (const nothing of [null, {}]) {
      await storage.saveValue(catalogue, nothing);
      expect(await farmService.load('feedProducts')).toEqual([]);
    }
    await storage.saveValue(catalogue, [
      { externalGUID: 'Silage', active: true },
      null,
      { externalGUID: 'Straw', active: false },
    ]);
    await store('feed:TORV_FEED_PRODUCTS_CUSTOM:100', 'feedProducts', {
      Hay: { externalGUID: 'Hay', active: true },
      Beet: { externalGUID: 'Beet', active: false },
    });
    const products = await farmService.load('feedProducts');
    expect(names(products)).toEqual(['Silage', 'Straw', 'Hay']);
    expect(products.map(({ type }) => type)).toEqual(['Global', 'Global', undefined]);
    expect(names(await farmService.load('feedProductsCustom'))).toEqual(['Hay']);
  });
});

it('knows the people of the farm by the name they prefer', async () => {
  const farmUsersService = TestBed.inject(FarmUsersService);
  expect(await farmUsersService.loadUsers()).toEqual([]);
  expect(farmUsersService.getUserDisplayName(1, [])).toBe('');

  const farmUsers = { 1: { preferredName: 'Kim', firstName: 'Kimberley' }, 2: { firstName: 'Ash' }, 3: {} };
  await storage.saveValue(feedKeys.FARMS_USERS, { farmUsers });
  const users = await farmUsersService.loadUsers();
  expect([1, 2, 3, 4].map((id) => farmUsersService.getUserDisplayName(id, users))).toEqual([
    'Kim',
    'Ash',
    '',
    '',
  ]);
});
