import type { ServerRecord } from '../record-kinds.ts';
import type { Calendar } from './calendar.ts';
import { guidOf } from './chance.ts';
import { type Course, courseSoFar } from './course.ts';
import { type Drug, drugNamed } from './drugs.ts';
import { personOn } from './users.ts';

/** A mob that gets a drug. */
export interface MobCourse extends Course {
  mob: string;
  drug: string;
  animals?: number[];
  /** Whatever else sets this treatment apart. */
  but?: ServerRecord;
}

/** What records of all mobs have. */
export function ofMob(farm: number, mob: string, name: string): ServerRecord {
  return {
    externalGUID: guidOf(name),
    active: true,
    farm: { id: null, idFarmLogical: farm },
    mobName: mob,
    administeredBy: 'Farm',
  };
}

export function treatedMobs(
  calendar: Calendar,
  farm: number,
  what: string,
  courses: readonly MobCourse[],
  planOf: (drug: Drug) => ServerRecord,
): ServerRecord[] {
  return courses.map(({ mob, drug: drugName, animals = [], but, ...course }) => {
    const drug = drugNamed(drugName);
    const name = `${what} ${farm} ${mob}`;
    return {
      ...ofMob(farm, mob, name),
      animals: animals.toSorted((a, b) => a - b).map((animalCode) => ({ animalCode })),
      ...planOf(drug),
      ...courseSoFar(calendar, course, drug, name, personOn(farm)),
      ...but,
    };
  });
}

/** More than a list shows at first. The last of them started so many half-days ago, the others before it. */
export function manyMobs(drug: string, latest: number, apart = 9, count = 70): MobCourse[] {
  return Array.from({ length: count }, (_, index) => ({
    mob: `Mob ${(index % 9) + 1}, round ${Math.floor(index / 9) + 1}`,
    drug,
    started: -latest - index * apart,
  }));
}
