import { phoneReady } from '@/platform/phone-ready';
import { type AnyRecord } from '@/records/feed-object-base';
import { asNew, type Edit } from '@/records/merge/edit';
import { type AnimalTreatment, treatmentKind } from '@/records/animal-treatment';
import { FarmService } from '@/server/farm-data/farm.service';
import { asLoaded, refOf } from '@/server/farm-data/record-transaction';
import { RecordStore } from '@/server/farm-data/record-store';
import { RefreshService } from '@/server/feed/refresh.service';

import { dose, treated } from '../treatments';
import { type Device } from './device';
import { play } from './history';
import { World } from './world';

const record = treated('42', { milkingWithholdingPeriod: 10, milkingWithholdingType: 'Days' });
const place = refOf(treatmentKind, record);
const days = (milkingWithholdingPeriod: number) => ({ milkingWithholdingPeriod });
const number = (animalCode: string) => ({
  animalKestrow: { ...record.animalKestrow, animal: { animalCode } },
});

let world: World;
beforeAll(phoneReady);
afterEach(() => world.end());

/** Three phones on which the treatment is known. */
async function open(keepsSeconds = false) {
  world = new World(undefined, 3);
  world.backend.keepsSeconds = keepsSeconds;
  for (const phone of world.phones) await world.start(phone);
  for (const phone of world.phones) await done(world.signIn(phone, 'kim'));
  const [red, blue, green] = world.phones;
  await save(red, asNew(structuredClone(record)));
  for (const phone of world.phones) await refresh(phone);
  return { red, blue, green };
}

/** With all that it sets off; then some minutes pass. */
async function done<T>(work: Promise<T>): Promise<T> {
  await world.scheduler.takeAll();
  await world.passTime(3);
  return work;
}

const refresh = (phone: Device) => done(phone.get(RefreshService).refresh());
const stored = (phone: Device) => done(phone.get(RecordStore).loadRecord(place));
const save = (phone: Device, edit: Edit<AnimalTreatment>) =>
  done(phone.get(FarmService).save('animalTreatments', edit));
/** Made on a page, which shows records as they are loaded. */
const edited = (known: AnyRecord | null, changes: object) => {
  const shown = asLoaded(place, known!);
  const record = { ...structuredClone(shown), ...structuredClone(changes) } as AnimalTreatment;
  return { record, seen: [shown] };
};
const change = async (phone: Device, changes: object) => save(phone, edited(await stored(phone), changes));
const onServer = () =>
  world.backend.server
    .records(treatmentKind.channel, 100)
    .find(({ externalGUID }) => externalGUID === record.externalGUID)!;

/** The record on all phones and the server, which must be the same and stay so. */
async function mustHold(holds: object, phones = world.phones) {
  for (const phone of [...phones, ...phones]) await refresh(phone);
  const { lastChanged } = onServer();
  for (const phone of [...phones, ...phones]) await refresh(phone);
  expect(onServer()).toMatchObject({ ...holds, lastChanged });
  for (const phone of phones) expect(await stored(phone)).toMatchObject(holds);
}

it.each([
  ['had entered it, too, and then a shorter one', days(20), [days(20), days(15)]],
  ['had a note there for a while', { notes: 'Hot' }, [{ notes: 'Swollen' }, { notes: null }]],
])('an answer holds where somebody without a line %s', async (_what, answer, [entered, corrected]) => {
  const { red, blue } = await open();
  blue.connection.broken = true;
  // From now on it knows that it is offline.
  await refresh(blue).catch(() => undefined);
  await change(blue, entered);
  await change(red, answer);
  await change(blue, corrected);
  blue.connection.mend();
  await mustHold(answer);
});

it('a dose and a longer period hold beside an edit that was made online on a phone that hadn’t refreshed', async () => {
  const { red, blue, green } = await open();
  await change(red, { ...days(20), treatmentDoses: [dose('3 Jun AM')] });
  await change(blue, { notes: 'Left hind' });
  red.kill();
  await mustHold({ ...days(20), treatmentDoses: [{}], notes: 'Left hind' }, [blue, green]);
});

it('a cow’s number holds that was corrected once more, beside a note from a phone that had heard of neither', async () => {
  const { red, blue, green } = await open();
  await change(blue, number('24'));
  await refresh(red);
  await change(red, number('241'));
  await change(green, { notes: 'Left hind' });
  await mustHold({ ...number('241'), notes: 'Left hind' });
});

it('a number that was corrected doesn’t come back with a note, though another app has saved meanwhile', async () => {
  const { red, blue } = await open();
  await change(blue, number('24'));
  await refresh(red);
  await change(red, number('241'));
  await world.backend.correct(treatmentKind.channel, { ...onServer(), treatmentDetails: 'Twice a day' });
  await change(blue, { notes: 'Left hind' });
  await mustHold({ ...number('241'), notes: 'Left hind', treatmentDetails: 'Twice a day' });
});

it('a period that a longer one had hidden comes back when that is shortened by somebody who never saw it', async () => {
  const { red, green } = await open();
  await change(green, days(13));
  await change(red, days(50));
  await refresh(green);
  await change(red, days(5));
  await mustHold(days(13));
});

it.each([4, 10])(
  'what the office corrects holds once it is corrected again, to %i days',
  async (corrected) => {
    const { red } = await open();
    await change(red, days(40));
    for (const phone of world.phones) await refresh(phone);
    for (const notes of ['once', 'twice']) {
      await world.backend.correct(treatmentKind.channel, { ...onServer(), ...days(corrected), notes });
      for (const phone of world.phones) await refresh(phone);
    }
    await mustHold(days(corrected));
  },
);

it('what is filled in for a page doesn’t count as changed there', async () => {
  const { red, blue } = await open();
  await world.backend.correct(treatmentKind.channel, { ...onServer(), milkingWithholdingType: undefined });
  for (const phone of world.phones) await refresh(phone);
  await change(red, days(4));
  const [page] = (await done(blue.get(FarmService).load('animalTreatments'))) as AnimalTreatment[];
  await save(blue, edited(page, { notes: 'Left hind' }));
  await mustHold({ ...days(4), notes: 'Left hind' });
});

it('a shorter period holds that was entered on a page opened before the last download', async () => {
  const { red } = await open();
  const externalGUID = 'new';
  await save(red, asNew({ ...structuredClone(record), externalGUID }));
  const page = structuredClone(
    await done(red.get(RecordStore).loadRecord({ ...place, identity: externalGUID })),
  );
  await refresh(red);
  await save(red, edited(page, days(4)));
  expect(world.backend.server.records(treatmentKind.channel, 100)).toContainEqual(
    expect.objectContaining({ externalGUID, ...days(4) }),
  );
});

it('two doses hold that one phone saves in the same moment, each its own way', async () => {
  const { red } = await open();
  const page = await stored(red);
  const [one, other] = ['3 Jun AM', '4 Jun AM'].map((given) =>
    edited(page, { treatmentDoses: [dose(given)] }),
  );
  const farmService = red.get(FarmService);
  await done(
    Promise.all([
      farmService.saveUnlessRefused('animalTreatments', [one]),
      farmService.save('animalTreatments', other),
    ]),
  );
  await mustHold({ treatmentDoses: [{}, {}] });
});

it.each([false, true])(
  'nothing changes any more after two refreshes (with a server that keeps only seconds: %s)',
  async (keepsSeconds) => {
    const { red, blue, green } = await open(keepsSeconds);
    await change(red, days(40));
    await refresh(blue);
    await change(blue, days(4));
    await mustHold(days(4));
    for (const { connection } of world.phones) connection.broken = true;
    for (const [phone, period] of [
      [red, 20],
      [blue, 15],
      [green, 30],
      [blue, 9],
    ] as const)
      await change(phone, days(period));
    for (const { connection } of world.phones) connection.mend();
    await mustHold(days(30));
  },
);

it('a phone may be lost at any moment while somebody else signs in on it', async () => {
  for (let count = 0; count < 12; count++) {
    const signIn = { what: 'hand over', phone: 0, pick: 2, steps: Array<number>(count).fill(0) } as const;
    expect(
      await play([signIn, { what: 'lose the phone', phone: 0, pick: 0, steps: [] }], [], 3),
    ).toBeUndefined();
  }
});
