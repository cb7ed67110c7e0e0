/*
 * Builds the drench treatments of two farms from one table of mobs, with times in half-days from
 * now. Rows go through treatedMobs, which is handed planOf for the plan of each drug, and the
 * records of both farms end up in one list.
 */
import type { Calendar } from './calendar.ts';
import { planOf } from './course.ts';
import { manyMobs, type MobCourse, treatedMobs } from './mobs.ts';
import type { SubjectSample } from './sample.ts';

/** A mob in every place of the drench list. */
const drenches: MobCourse[] = [
  { mob: 'Heifers', drug: 'Zincbolt Oral', started: -4 },
  { mob: 'Mob 4', drug: 'Zincbolt Oral', started: -8, behind: 3, animals: [118, 204, 96] },
  { mob: 'Late calvers', drug: 'Zincbolt Oral', started: -3 },
  { mob: 'Two-year-olds', drug: 'Eprivane Pour-On', started: -1, open: true },
  { mob: 'Bulls', drug: 'Levamax Oral', started: 4 },
  { mob: 'Colts', drug: 'Levamax Oral', started: -7, behind: 3 },
  { mob: '12', drug: 'Zincbolt Oral', started: -11 },
  { mob: '3', drug: 'Zincbolt Oral', started: -11 },
  { mob: 'Herd 1', drug: 'Levamax Oral', started: -40, but: { administeredBy: 'Vet' } },
  {
    mob: 'Herd 2',
    drug: 'Levamax Oral',
    started: -120,
    but: { drug: { name: 'Other' }, otherDrugDetail: 'Cider vinegar' },
  },
  { mob: 'Sold mob', drug: 'Eprivane Pour-On', started: -60, but: { active: false } },
];

/**
 * The second farm takes the first three rows by place, so a row put at the top of the table
 * changes both farms.
 */
export function drenchTreatments(calendar: Calendar): SubjectSample {
  const drenched = (farm: number, mobs: MobCourse[]) => treatedMobs(calendar, farm, 'drench', mobs, planOf);
  return {
    records: {
      TORV_DRENCHES_TREATMENTS: [
        ...drenched(10234, [...drenches, ...manyMobs('Eprivane Pour-On', 20)]),
        ...drenched(20518, drenches.slice(0, 3)),
      ],
    },
  };
}
