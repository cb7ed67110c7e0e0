import { phoneReady } from '@/platform/phone-ready';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { asNew } from '@/records/merge/edit';
import { FarmService } from '@/server/farm-data/farm.service';
import { RefreshService } from '@/server/feed/refresh.service';

import { dose, found, halfDay } from '../treatments';
import { type Device } from './device';
import { World } from './world';

const sick = found('42', { id: 7 } as object);
const number = (animalCode: string) => ({ animalKestrow: { ...sick.animalKestrow, animal: { animalCode } } });

/** A day's treatment with a drug, and with how many days milk is withheld for it. */
const given = (drug: string, days: number, but: Partial<AnimalTreatment> = {}) => ({
  ...{ outcome: 'Treatment Added', status: 'Treating', drug: { name: drug } },
  ...{ treatmentStartDate: halfDay('3 Jun AM'), numberOfDoses: 1 },
  ...{ milkingWithholdingPeriod: days, milkingWithholdingType: 'Days' },
  treatmentDoses: [dose('3 Jun AM', { externalGUID: `${drug} dose` })],
  ...but,
});
const calcium = given('Calcium', 0);
const orbacef = given('Orbacef', 10);
const both = [
  'first: Calcium for 42, 0 days (Calcium dose)',
  'other: Orbacef for 42, 10 days (Orbacef dose)',
];

let world: World;
beforeAll(phoneReady);
/** Three phones know that she is sick. */
beforeEach(async () => {
  world = new World(undefined, 3);
  for (const phone of world.phones) await world.start(phone);
  for (const phone of world.phones) await done(world.signIn(phone, 'kim'));
  await done(world.phones[0].get(FarmService).save('sickAndDiseased', asNew(structuredClone(sick))));
  for (const phone of world.phones) await refresh(phone);
});
afterEach(() => world.end());

/** With all that it sets off; then a minute passes. */
async function done<T>(work: Promise<T>): Promise<T> {
  await world.scheduler.takeAll();
  await world.passTime(1);
  return work;
}

const refresh = (phone: Device) => done(phone.get(RefreshService).refresh());

/** What a form shows that opens now. */
async function open(phone: Device, record: AnyRecord = sick): Promise<AnyRecord> {
  return (await done(phone.get(FarmService).loadAgain('animalTreatmentsOrSickAndDiseased', [record])))[0];
}

function save(phone: Device, shown: AnyRecord, changes: object) {
  const record = { ...structuredClone(shown), ...structuredClone(changes) } as AnimalTreatment;
  return phone.get(FarmService).saveUnlessRefused('animalTreatments', [{ record, seen: [shown] }]);
}

const treat = async (phone: Device, changes: object) => done(save(phone, await open(phone), changes));

/** Without a connection, after another phone has treated her. Returns what its page shows. */
async function treatLater(phone: Device, changes: object): Promise<AnyRecord> {
  phone.connection.broken = true;
  await treat(phone, changes);
  const shown = await open(phone);
  phone.connection.mend();
  // So long the phone counts as offline after a failed request.
  await world.passTime(10);
  return shown;
}

/** Her treatments, which are the same on all phones once they are in sync. */
async function treatments(phones = world.phones): Promise<string[]> {
  for (const phone of [...phones, ...phones, ...phones]) await refresh(phone);
  const lists: string[][] = [];
  for (const phone of phones) {
    const treated = await done(phone.get(FarmService).load('animalTreatments'));
    lists.push(treated.map(told).sort());
    expect(await done(phone.get(FarmService).hasQueuedChanges())).toBe(false);
  }
  for (const list of lists) expect(list).toEqual(lists[0]);
  expect(world.faults).toEqual([]);
  return lists[0];
}

function told({ id, drug, otherDrugDetail, animalKestrow, ...treatment }: AnimalTreatment): string {
  const { milkingWithholdingPeriod: days, treatmentDoses } = treatment;
  const doses = treatmentDoses.map(({ externalGUID }) => externalGUID).join(', ');
  const name = otherDrugDetail?.trim() ?? drug.name;
  return `${id === 7 ? 'first' : 'other'}: ${name} for ${animalKestrow.animal.animalCode}, ${days} days (${doses})`;
}

describe.each(['offline', 'online', 'online, after a refresh'])(
  'A form that was opened before, %s,',
  (how) => {
    it.each([
      ['makes a treatment of its own with another drug', {}, both],
      ['corrects her number for both', number('24'), both.map((text) => text.replace('42', '24'))],
    ])('%s', async (_what, but, expected) => {
      const [red, blue] = world.phones;
      const shown = await open(blue);
      blue.connection.broken = how === 'offline';
      await treat(red, calcium);
      if (how.includes('refresh')) await refresh(blue);
      await done(save(blue, shown, { ...orbacef, ...but }));
      blue.connection.mend();
      expect(await treatments()).toEqual(expected);
    });
  },
);

type Play = (red: Device, blue: Device, green: Device) => Promise<unknown>;
const more = { treatmentDoses: [...orbacef.treatmentDoses, dose('4 Jun AM', { externalGUID: 'more' })] };

it.each<[string, Play, string[]]>([
  [
    'A cow whom two people treat at once has both treatments',
    async (red, blue) => {
      const [one, other] = [await open(red), await open(blue)];
      await done(Promise.all([save(red, one, orbacef), save(blue, other, calcium)]));
    },
    both,
  ],
  [
    'A page goes along with the treatment that it shows',
    async (red, blue) => {
      await treat(red, calcium);
      const shown = await treatLater(blue, orbacef);
      await refresh(blue);
      await done(save(blue, shown, more));
      await done(save(blue, await open(blue, shown), { drug: { name: 'Ketomax' }, status: 'Completed' }));
      await done(save(blue, await open(blue, shown), { milkingWithholdingPeriod: 12 }));
    },
    [both[0], 'other: Ketomax for 42, 12 days (Orbacef dose, more)'],
  ],
  [
    'A treatment stays when the other one was removed',
    async (red, blue) => {
      await treat(red, { ...calcium, active: false });
      await treatLater(blue, orbacef);
    },
    [both[1]],
  ],
  [
    'A treatment begins beside one that has ended',
    async (red, blue) => {
      await treat(red, { ...calcium, status: 'Completed' });
      await treatLater(blue, orbacef);
    },
    both,
  ],
  [
    'Drugs with other descriptions are two',
    async (red, blue) => {
      await treat(red, given('Other', 1, { otherDrugDetail: 'Honey', treatmentDoses: [] }));
      await treatLater(blue, given('Other', 2, { otherDrugDetail: 'Salt', treatmentDoses: [] }));
    },
    ['first: Honey for 42, 1 days ()', 'other: Salt for 42, 2 days ()'],
  ],
  [
    'A drug that one of them has described is the same',
    async (red, blue) => {
      await treat(red, calcium);
      await treatLater(blue, given('Other', 2, { otherDrugDetail: 'calcium ' }));
    },
    ['first: calcium for 42, 2 days (Calcium dose, Other dose)'],
  ],
  [
    'It stays one treatment when one corrects the drug and the other has given a dose of it',
    async (red, blue) => {
      await treat(red, orbacef);
      await refresh(blue);
      await treat(blue, { drug: { name: 'Ketomax' } });
      await treat(red, more);
    },
    ['first: Ketomax for 42, 10 days (Orbacef dose, more)'],
  ],
  [
    'It stays one treatment when its drug is corrected at once',
    async (red) => {
      await treat(red, { ...orbacef, treatmentDoses: [] });
      await treat(red, { drug: { name: 'Ketomax' } });
    },
    ['first: Ketomax for 42, 10 days ()'],
  ],
  [
    'It stays one treatment when its drug is corrected before the phone hears that it has arrived',
    async (red) => {
      red.connection.mishaps.push('said too little', 'answer lost');
      await treat(red, { ...orbacef, treatmentDoses: [] });
      await treat(red, { drug: { name: 'Ketomax' } });
    },
    ['first: Ketomax for 42, 10 days ()'],
  ],
  [
    'It stays one treatment when the office corrects the drug, twice as anything else',
    async (red) => {
      await treat(red, orbacef);
      const { server } = world.backend;
      for (const name of ['Ketomax', 'Ketomax']) {
        const [record] = server.records('TORV_GENERIC_TREATMENTS', 100).filter(({ id }) => id === 7);
        await world.backend.correct('TORV_GENERIC_TREATMENTS', { ...record, drug: { name } });
        await refresh(red);
      }
    },
    ['first: Ketomax for 42, 10 days (Orbacef dose)'],
  ],
])('%s', async (_what, play, expected) => {
  const [red, blue, green] = world.phones;
  await play(red, blue, green);
  expect(await treatments()).toEqual(expected);
});

it.each([
  ['has', true],
  ['has not', false],
])(
  'Two of three people share the treatment with their drug, where the last one %s heard of the third',
  async (_what, hasHeard) => {
    const [red, blue, green] = world.phones;
    await treat(green, calcium);
    await treatLater(red, orbacef);
    await treatLater(blue, given('Orbacef', 8, { treatmentDoses: more.treatmentDoses.slice(1) }));
    if (hasHeard) await done(world.download(blue));
    await refresh(red);
    await refresh(blue);
    red.kill();
    expect(await treatments([blue, green])).toEqual([
      both[0],
      'other: Orbacef for 42, 10 days (Orbacef dose, more)',
    ]);
  },
);

it.each([
  ['before', 0],
  ['after', 1],
])(
  'A cow who turns out to be another one is still sick, though she was treated by the wrong number %s that',
  async (_how, correctedBy) => {
    const changes = [number('24'), { active: false }];
    const [red, blue] = world.phones;
    await treat(red, changes[correctedBy]);
    await treatLater(blue, changes[1 - correctedBy]);
    expect(await treatments()).toEqual([]);
    for (const phone of world.phones) {
      expect(await open(phone)).toMatchObject({ active: true, outcome: 'Sick', ...number('24') });
    }
  },
);
