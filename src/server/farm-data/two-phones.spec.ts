import { TestBed } from '@angular/core/testing';

import { AppVersionService } from '@/core/device/app-version.service';
import { asNew } from '@/records/merge/edit';
import { AnimalTreatment } from '@/records/animal-treatment';
import { RefreshService } from '@/server/feed/refresh.service';
import { LogonService } from '@/server/session/logon.service';
import { FakeServer } from '@/testing/fake-server';
import { emptyDevice } from '@/testing/signed-in';
import { halfDay } from '@/testing/treatments';

import { type ApiClient, signOn } from '../../../dev-server/api-client.ts';
import { createRecordServer } from '../../../dev-server/record-server.ts';
import { FarmService } from './farm.service';

const channel = 'TORV_GENERIC_TREATMENTS';
const recordServer = createRecordServer();
let line: FakeServer;
let tane: ApiClient;
let farmService: FarmService;
let cow: AnimalTreatment;

beforeEach(async () => {
  recordServer.startAfresh();
  line = new FakeServer(recordServer);
  await emptyDevice(line);
  await TestBed.inject(AppVersionService).initialize();
  await TestBed.inject(LogonService).logon('aroha', 'totara');
  tane = await signOn(recordServer, 'tane');
  farmService = TestBed.inject(FarmService);
  [cow] = await farmService.load('animalTreatments');
});

const save = (changes: object) =>
  farmService.save('animalTreatments', asNew({ ...structuredClone(cow), ...changes } as AnimalTreatment));
let times = 0;
/** No two people save within a second. */
const later = () => Date.now() + 1000 * ++times;
const taneSaves = (changes: object) =>
  tane.save(channel, { ...cow, lastUpdatedUser: 502, lastUpdatedDate: later(), ...changes });
const refresh = () => TestBed.inject(RefreshService).refresh();
const isCow = ({ externalGUID }: { externalGUID?: unknown }) => externalGUID === cow.externalGUID;
const onServer = () =>
  recordServer.records(channel, cow.animalKestrow.farm.idFarmLogical!).find(isCow) as
    AnimalTreatment | undefined;
const onPhone = async () => (await farmService.load('animalTreatments')).find(isCow);

const given = (externalGUID: string) => ({
  treatmentDoses: [...cow.treatmentDoses, { externalGUID, active: true }],
});

it('both keep the dose that each gave before it heard of the other’s', async () => {
  await save(given('mine'));
  await taneSaves({ notes: 'his', ...given('his') });
  await refresh();
  for (const record of [await onPhone(), onServer()]) {
    expect(record).toMatchObject({ notes: 'his' });
    expect(record?.treatmentDoses).toMatchObject([
      ...cow.treatmentDoses,
      { externalGUID: 'his' },
      { externalGUID: 'mine' },
    ]);
  }
  expect(await farmService.hasQueuedChanges()).toBe(false);
});

it('withhold a cow for the drug that one has given while the other was offline, as soon as both are online', async () => {
  line.offline = true;
  await save({ notes: 'mine', milkingWithholdingPeriod: 0, ...given('mine') });
  await taneSaves({ milkingWithholdingPeriod: 40, milkingWithholdingType: 'Days', ...given('his') });
  line.offline = false;
  await refresh();
  for (const record of [await onPhone(), onServer()]) {
    expect(record).toMatchObject({ notes: 'mine', milkingWithholdingPeriod: 40 });
    expect(record?.treatmentDoses).toHaveLength(cow.treatmentDoses.length + 2);
  }
  expect(await farmService.hasQueuedChanges()).toBe(false);
});

it('get back a period that gave way to a longer one, until they shorten it, too', async () => {
  const days = (milkingWithholdingPeriod: number) => ({
    milkingWithholdingPeriod,
    milkingWithholdingType: 'Days',
  });
  line.offline = true;
  await save(days(40));
  await taneSaves(days(10));
  line.offline = false;
  await refresh();
  for (const left of [40, 10, 5, 5]) {
    const shown = (await onPhone())!;
    expect(shown).toMatchObject(days(left));
    await farmService.save('animalTreatments', { record: { ...shown, ...days(5) }, seen: [shown] });
  }
});

it('keep a cow withheld that one has treated while the other culled or removed her as sick', async () => {
  for (const change of [{ outcome: 'Culled' }, { active: false }]) {
    const sick = (await farmService.load('sickAndDiseased')).find(({ outcome }) => outcome === 'Sick')!;
    cow = AnimalTreatment.fromSickAndDiseased(sick, Date.now());
    const withheld = { status: 'Withholding', milkingWithholdingPeriod: 4, milkingWithholdingType: 'Days' };
    await save({ treatmentStartDate: halfDay('3 Jun AM'), ...withheld });
    await tane.save(channel, {
      ...sick,
      lastUpdatedUser: 502,
      lastUpdatedDate: later(),
      ...change,
    });
    await refresh();
    for (const record of [await onPhone(), onServer()]) {
      expect(record).toMatchObject({ active: true, outcome: 'Treatment Added', ...withheld });
    }
  }
  expect(await farmService.hasQueuedChanges()).toBe(false);
});

const inData = (version: object | null) => ({
  [cow.animalKestrow.farm.idFarmLogical!]: { animalTreatments: { [cow.externalGUID]: version } },
});

it('lose no dose when the server says that her record was changed, but not how', async () => {
  const [shown] = await farmService.load('animalTreatments');
  await taneSaves(given('his'));
  const data = inData(null);
  line.answer('/v2/Feed/List', { responseCode: '0', timestamp: 1, feeds: { [channel]: { data } } });
  const record = { ...structuredClone(shown), notes: 'hers' };
  expect(await farmService.save('animalTreatments', { record, seen: [shown] })).toBeNull();
  expect(onServer()?.treatmentDoses).toHaveLength(cow.treatmentDoses.length + 1);
});

it.each(['lastChanged', 'externalGUID'])(
  'keep what the other has changed when the server tells of it without %s',
  async (stamp) => {
    const [shown] = await farmService.load('animalTreatments');
    await taneSaves({ notes: 'his' });
    const data = inData({ ...onServer(), [stamp]: undefined });
    line.answer('/v2/Feed/List', { responseCode: '0', timestamp: 1, feeds: { [channel]: { data } } });
    await farmService.save('animalTreatments', { record: { ...shown, amountPerDose: 7 }, seen: [shown] });
    for (const record of [await onPhone(), onServer()])
      expect(record).toMatchObject({ notes: 'his', amountPerDose: 7 });
  },
);

it('see the newer version again when a request that was given up on arrives late', async () => {
  const late = await save({ notes: 'before' });
  await save({ notes: 'after' });
  await tane.save(channel, late);
  await refresh();
  expect(onServer()).toMatchObject({ notes: 'after' });
  expect(await onPhone()).toMatchObject({ notes: 'after' });

  await taneSaves({ notes: 'his' });
  await refresh();
  expect(await onPhone()).toMatchObject({ notes: 'his' });
});
