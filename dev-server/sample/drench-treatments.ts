import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { type Course, courseSoFar, planOf } from './course.ts';
import { drugNamed } from './drugs.ts';
import type { SubjectSample } from './sample.ts';
import { personNamed } from './users.ts';

interface Drench extends Course {
  mob: string;
  drug: string;
  animals?: number[];
  but?: ServerRecord;
}

/** A mob in every place of the drench list. */
const drenches: Drench[] = [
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

export function drenchTreatments(calendar: Calendar): SubjectSample {
  const user = personNamed('aroha');
  const ofOneFarm = (farm: number, some: Drench[]) =>
    some.map(({ mob, drug: drugName, animals = [], but, ...course }) => {
      const drug = drugNamed(drugName);
      const name = `drench ${farm} ${mob}`;
      return {
        externalGUID: guidOf(name),
        active: true,
        farm: { id: null, idFarmLogical: farm },
        mobName: mob,
        animals: animals.sort((a, b) => a - b).map((cow) => ({ animalCode: String(cow) })),
        ...planOf(drug),
        administeredBy: 'Farm',
        ...courseSoFar(calendar, course, drug, name, user),
        ...but,
      };
    });
  const returned = Array.from({ length: 70 }, (_, index) => ({
    mob: `Mob ${(index % 9) + 1}, round ${Math.floor(index / 9) + 1}`,
    drug: 'Eprivane Pour-On',
    started: -20 - index * 9,
  }));
  return {
    records: {
      TORV_DRENCHES_TREATMENTS: [
        ...ofOneFarm(10234, [...drenches, ...returned]),
        ...ofOneFarm(20518, drenches.slice(0, 3)),
      ],
    },
  };
}
