/*
 * Builds the vaccine treatments of two farms from a table of mobs. The rows only tell what is
 * special about each course; treatedMobs makes the records from them, with dosesOf handed to it as
 * a function.
 */
import type { Calendar } from './calendar.ts';
import { dosesOf } from './course.ts';
import { manyMobs, type MobCourse, treatedMobs } from './mobs.ts';
import type { SubjectSample } from './sample.ts';

/** A mob in every place of the vaccine list. */
const vaccines: MobCourse[] = [
  { mob: 'Heifers', drug: 'Leptoward 3', started: 0 },
  { mob: 'Yearlings', drug: 'Leptoward 3', started: 0 },
  { mob: '12', drug: 'Leptoward 3', started: 0 },
  { mob: '3', drug: 'Leptoward 3', started: 0 },
  { mob: 'Mob 4', drug: 'Rotacalf Pre', started: -3, behind: 3, animals: [118, 204, 96] },
  { mob: 'Late calvers', drug: 'Rotacalf Pre', started: 2 },
  { mob: 'Bulls', drug: 'Cuprivane Bolus', started: 9, but: { amountPerDose: 2 } },
  // Her dose was recorded elsewhere, without saying that this was all.
  { mob: 'House cow', drug: 'Selenate B12', started: -2, open: true },
  { mob: 'Two-year-olds', drug: 'Selenate B12', started: -3 },
  { mob: 'Colts', drug: 'Leptoward 3', started: -5, but: { administeredBy: 'Vet' } },
  {
    mob: 'Herd 2',
    drug: 'Cuprivane Bolus',
    started: -30,
    but: { drug: { name: 'Other' }, otherDrugDetail: 'Seaweed tonic' },
  },
  { mob: 'Sold mob', drug: 'Leptoward 3', started: -60, but: { active: false } },
];

/**
 * Farm 10234 gets the whole table and 40 more mobs. Farm 20518 gets just the first four rows, all
 * Leptoward 3 with a start of 0, so a row put in above those would change what that farm shows.
 */
export function vaccineTreatments(calendar: Calendar): SubjectSample {
  const vaccinated = (farm: number, mobs: MobCourse[]) =>
    treatedMobs(calendar, farm, 'vaccine', mobs, dosesOf);
  return {
    records: {
      TORV_VACCINE_TREATMENTS: [
        ...vaccinated(10234, [...vaccines, ...manyMobs('Selenate B12', 40)]),
        ...vaccinated(20518, vaccines.slice(0, 4)),
      ],
    },
  };
}
