/*
 * Holds a table of farm work for a simulated season: when in the year a job comes up, how often,
 * and a function that enters one such record in the app. Mob treatments go through
 * `worker.treatMob` and several cow jobs through the helpers in `./treating`, while others build
 * the form's values here and hand them to `worker.enter`. Times come in as counts of half-days and
 * become the app's dates just before a form gets them. The hygiene check is saved through its
 * service instead of a form, so it tells the expected records itself.
 */
import { type HalfDay, morningOf } from '@/core/dates/time';
import { feedForm } from '@/features/feeds/feed-form';
import { applicationForm } from '@/features/fertiliser/application-form';
import { MhcService } from '@/features/mhc/mhc.service';
import { drenchForm } from '@/features/mobs/drenches';
import { dryCowForm } from '@/features/mobs/dry-cows';
import { teatSalveForm } from '@/features/mobs/teat-salves';
import { vaccineForm } from '@/features/mobs/vaccines';
import { paddockForm } from '@/features/paddocks/paddock-form';
import { removePaddock } from '@/features/paddocks/remove-paddock';
import { sprayForm } from '@/features/sprays/spray-form';
import { sickForm } from '@/features/treatments/sick/sick-form';
import { ActionRunner } from '@/actions/action-runner';
import { PaddockInApplication, PaddockInFeedApplication, ProductLine } from '@/records/land/lines';
import { FarmService } from '@/server/farm-data/farm.service';

import { type Count, dayAt, halfDayAt } from './calendar';
import { correctTreatment, giveAnotherDrug, recordOutcome, treatCows } from './treating';
import { type Worker } from './worker';

/**
 * The months may run over the new year: `[9, 6]` means September to June, and `[7, 6]` the whole
 * year. A plain test for `from <= month && month <= to` would never match these pairs.
 */
interface Job {
  /** The first and the last month in which it is done. */
  readonly months: readonly [from: number, to: number];
  /** How often one person does it in a hundred half-days. */
  readonly often: number;
  /** Enters it in the app. `from` is mostly now, sometimes days ago or planned. */
  readonly record: (worker: Worker, from: Count, now: Count) => Promise<unknown>;
}

/** Everything that is recorded on a farm, from calving to drying off. */
export const jobs: readonly Job[] = [
  {
    months: [7, 6],
    often: 8,
    // The same cow may be drawn twice, so the set keeps her from being treated twice in one entry:
    // 87, 12 and 87 give two cows.
    record(worker, from) {
      const numbers = Array.from({ length: worker.chance.between(1, 3) }, () => worker.cow());
      return treatCows(worker, [...new Set(numbers)], from);
    },
  },
  {
    months: [7, 6],
    often: 3,
    // Takes `now` and ignores the drawn start. `dayAt` drops the half-day, so counts 2 and 3 both
    // give 2 July as the observed date.
    async record(worker, _, now) {
      const animal = { animalCode: worker.cow() };
      const found = { disease: { name: 'Lameness' }, observedDate: morningOf(dayAt(now)), outcome: 'Sick' };
      const animalKestrow = { farm: {}, animal };
      await worker.enter(sickForm, animal.animalCode, now, {
        ...found,
        animalKestrow,
      });
    },
  },
  {
    months: [9, 6],
    often: 3,
    record: (worker, from) =>
      worker.treatMob(
        drenchForm,
        from,
        worker.plan(['Zincbolt Oral', 'Levamax Oral', 'Eprivane Pour-On'], from),
      ),
  },
  {
    months: [8, 2],
    often: 2,
    record: (worker, from) => worker.treatMob(vaccineForm, from, worker.plan(['Leptoward 3'], from)),
  },
  {
    months: [4, 6],
    often: 8,
    record: (worker, from) =>
      worker.treatMob(dryCowForm, from, worker.plan(['Drysecure 600', 'Cloxalon DC', 'Sealtight ITS'], from)),
  },
  {
    months: [7, 6],
    often: 1,
    // The reason comes after the spread, so it wins over one that the plan may contain.
    record: (worker, from) =>
      worker.treatMob(teatSalveForm, from, {
        ...worker.plan(['Iodolan Spray'], from),
        reasonForUse: { name: 'Sunburn' },
      }),
  },
  {
    months: [9, 4],
    often: 4,
    async record(worker, from, now) {
      const withholdingPeriod = worker.chance.oneOf([0, 1, 7, 14]);
      const [{ externalGUID }] = await worker.phone.get(FarmService).load('agrichemicalProducts');
      const paddocks = await paddocksFor(worker, 2);
      const where = paddocks.map(({ paddockExternalGUID }) => paddockExternalGUID).join(' ');
      const products = [new ProductLine({ productExternalGUID: externalGUID, amount: 2, unit: 'Litres' })];
      // Only a spray entered for the current half-day gets the phone's exact time; one dated
      // earlier or later gets the start of its half-day.
      const spray = {
        paddocks,
        products,
        withholdingPeriod,
        // Sprays from other apps may have an hour.
        appliedDate: from === now ? (worker.phone.time() as HalfDay) : halfDayAt(from),
        plant: { name: 'Gorse' },
      };
      // The period is in days but counts are half-days, hence the doubling: from 10 (6 July AM), 7
      // days end at 24 (13 July AM). With a period of 0, `offUntil` equals `from`.
      await worker.enter(sprayForm, where, from, spray, {
        offUntil: from + 2 * withholdingPeriod,
      });
    },
  },
  {
    months: [8, 5],
    often: 4,
    async record(worker, from) {
      const products = await worker.phone.get(FarmService).load('fertiliserProducts');
      const { externalGUID } = products.find(({ name }) => name === 'Stonemere N46')!;
      // No paddock is named here, so the text has to stay in step with the amount of 2 t below.
      await worker.enter(applicationForm, 'two tonnes', from, {
        paddocks: await paddocksFor(worker, 3),
        product: { externalGUID },
        appliedDate: dayAt(from),
        recordingMethod: 'Amount',
        amountApplied: 2,
        amountUnit: 't',
      });
    },
  },
  {
    months: [7, 6],
    often: 6,
    async record(worker, _, now) {
      const [{ paddockExternalGUID }] = await paddocksFor(worker, 1);
      // The date holds only the day, and `feedingDuration` carries the half: count 5 becomes 3
      // July with PM.
      await worker.enter(feedForm, paddockExternalGUID!, now, {
        groupMobName: 'Heifers',
        feedLocation: 'Paddock',
        feedingDuration: now % 2 ? 'PM' : 'AM',
        appliedDate: dayAt(now),
        paddock: new PaddockInFeedApplication({ paddockExternalGUID }),
      });
    },
  },
  {
    months: [7, 6],
    often: 1,
    /** By mistake, so it comes back at once, with all that was done there. */
    async record(worker, _, now) {
      const paddock = worker.chance.oneOf(await worker.phone.get(FarmService).load('paddocks'));
      await worker.phone.get(ActionRunner).run(removePaddock, [paddock]);
      const { externalGUID } = await worker.enter(paddockForm, paddock.name, now, { name: paddock.name });
      // The same id shows that the old paddock came back instead of a new one being made. Sprays,
      // fertiliser and feeds refer to paddocks by this id, so they would lose their paddock
      // otherwise.
      expect(externalGUID).toBe(paddock.externalGUID);
    },
  },
  {
    months: [7, 5],
    often: 5,
    // The third argument is the current half-day, though it is called `from` here: a check is
    // never dated back or planned.
    async record({ phone, chance, expected }, _, from) {
      const mhcService = phone.get(MhcService);
      const [{ monthData }] = await mhcService.loadSeasonMonths();
      const check = chance.oneOf(monthData.content.checks.filter((check) => 'comments' in check));
      await mhcService.saveCheck({ check: { ...check, status: 'COMPLETE' }, seen: [monthData] });
      // Type and month make up the id, so completing the same check again adds an update to the
      // same expected record, not a second record.
      const id = `${check.type} of ${monthData.mhcRecordPK.date}`;
      expected.tell(phone, id, { list: 'MhcFarmSummaryPage', about: check.type, from });
    },
  },
  { months: [7, 6], often: 5, record: (worker, _, now) => correctTreatment(worker, now) },
  { months: [7, 6], often: 2, record: (worker, _, now) => giveAnotherDrug(worker, now) },
  { months: [7, 6], often: 2, record: (worker, _, now) => recordOutcome(worker, now) },
];

/**
 * Returns up to `atMost` different paddocks, in the order drawn: three draws of B, A, B give B and
 * A. Paddocks whose `blockArea` is missing or zero are left out, so the farm needs at least one
 * with an area.
 */
async function paddocksFor({ phone, chance }: Worker, atMost: number): Promise<PaddockInApplication[]> {
  const paddocks = (await phone.get(FarmService).load('paddocks')).filter(({ blockArea }) => blockArea);
  const chosen = new Set(Array.from({ length: atMost }, () => chance.oneOf(paddocks).externalGUID));
  return [...chosen].map(
    (paddockExternalGUID) => new PaddockInApplication({ paddockExternalGUID, paddockCovered: 100 }),
  );
}
