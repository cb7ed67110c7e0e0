/*
 * Builds dry cow treatments from a table of mobs with the same treatedMobs as the drenches, then
 * rewrites the result. productOf decides whether a product is recorded as a drug or as a teat
 * sealant, and untilCleared turns a return to the vat into a clearance. driedMobs joins these
 * steps for the mobs of one farm.
 */
import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import type { Drug } from './drugs.ts';
import { manyMobs, type MobCourse, treatedMobs } from './mobs.ts';
import type { SubjectSample } from './sample.ts';

const withSealant = { teatSealant: 'Sealtight ITS' };

/** A mob in every place of the dry cow list. */
const driedOff: MobCourse[] = [
  { mob: 'Early calvers', drug: 'Drysecure 600', started: 0, but: withSealant },
  { mob: 'Mob 4', drug: 'Cloxalon DC', started: -3, behind: 3, animals: [118, 204, 96] },
  { mob: 'Heifers', drug: 'Sealtight ITS', started: 2 },
  { mob: 'Late calvers', drug: 'Drysecure 600', started: 13, but: withSealant },
  // Meat is clear after the milk of the first mob, and before that of the second.
  { mob: 'Herd 1', drug: 'Drysecure 600', started: -10, but: { ...withSealant, administeredBy: 'Vet' } },
  { mob: 'Herd 2', drug: 'Cloxalon DC', started: -40 },
  { mob: 'Two-year-olds', drug: 'Drysecure 600', started: -75, behind: 10 },
  { mob: 'Thin cows', drug: 'Sealtight ITS', started: -13, behind: 6 },
  { mob: '12', drug: 'Drysecure 600', started: -75 },
  {
    mob: 'Herd 3',
    drug: 'Cloxalon DC',
    started: -110,
    but: {
      drug: { name: 'Other' },
      otherDrugDetail: 'Left by the vet',
      teatSealant: 'Other',
      otherTeatSealantDetail: 'Trial sealant',
    },
  },
  { mob: 'Sold mob', drug: 'Drysecure 600', started: -90, but: { active: false } },
];

export function dryCowTreatments(calendar: Calendar): SubjectSample {
  return {
    records: {
      TORV_DRY_COW_TREATMENTS: [
        ...driedMobs(calendar, 10234, [...driedOff, ...manyMobs('Cloxalon DC', 120)]),
        ...driedMobs(calendar, 20518, driedOff.slice(0, 3)),
      ],
    },
  };
}

export function driedMobs(calendar: Calendar, farm: number, mobs: MobCourse[]): ServerRecord[] {
  // untilCleared has to come last, since it reads the return date to learn whether the milk is
  // clear. By the sums of courseSoFar, Drysecure 600 begun at -75 is clear at -75 + 71 = -4, but
  // with nothing recorded for 10 half-days it is still withholding.
  return treatedMobs(calendar, farm, 'dry cow', mobs, productOf).map(untilCleared);
}

function productOf({ name, category, milk, meatDays }: Drug): ServerRecord {
  // A sealant given alone keeps an empty drug object beside its name in teatSealant.
  return {
    ...(category === 'Dry Cow' ? { drug: { name } } : { drug: {}, teatSealant: name }),
    milkingWithholdingPeriod: milk[0],
    milkingWithholdingType: milk[1],
    onceCalvedMilkingWithholdingPeriod: 8,
    meatWithholdingPeriod: meatDays,
  };
}

/** These mobs are not milked when their milk is clear, so they don't return to the vat. */
function untilCleared({ treatmentDoses: _, returnedToVATDate, ...treatment }: ServerRecord): ServerRecord {
  // The new values stand after the spread so that they replace the old ones. The doses are left
  // out of the record.
  return {
    ...treatment,
    status: returnedToVATDate ? 'Cleared' : treatment['status'],
    clearedDate: returnedToVATDate,
    returnedToVATDate: null,
  };
}
