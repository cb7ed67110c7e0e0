/*
 * Draws a herd of four cows and a few mobs for tests, with time counted in half-days from the
 * morning of 1 June. `randomHerd` picks `today`, and `randomCourse` turns it into the fields of a
 * record plus two answers: whether the milk is clear and whether the treatment has yet to begin.
 * `randomTreatment` and `randomMob` wrap such a course in a record. `randomHerd` then weighs a
 * cow's answers against those of the mobs that list her to fill `ready`.
 */
import { type HalfDay, type Now, nowAt } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { DrenchTreatment } from '@/records/drench-treatment';
import { DryCowTreatment } from '@/records/dry-cow-treatment';
import { type ListedAnimal } from '@/records/herd-treatments/mob';

import { Chance } from '../../dev-server/sample/chance.ts';
import { driedOff, drenched, halfDay, treated } from './treatments';

/** Random treatments of a few cows and mobs, with a second, simple calculation of their return to the vat. */
export interface RandomHerd {
  readonly treatments: readonly AnimalTreatment[];
  readonly drenches: readonly DrenchTreatment[];
  readonly dryCows: readonly DryCowTreatment[];
  readonly now: Now;
  /** Treatments after which the cow or mob can go back now. */
  readonly ready: readonly (AnimalTreatment | DrenchTreatment | DryCowTreatment)[];
}

const hour = 3_600_000;

export function randomHerd(name: string): RandomHerd {
  // All draws share this one object, so an added or moved draw can change what later ones give for
  // the same name.
  const chance = new Chance(name);
  const today = chance.between(10, 30);
  const mobs = Array.from({ length: chance.between(0, 4) }, () => randomMob(chance, today));
  const cows = [1, 2, 3, 4].map((cow) => {
    const number = `${cow}`;
    const birthId = `ABCD-19-${cow}`;
    // One record has both her number and her birth id.
    const known = randomTreatment(chance, today, [number, birthId], 'Completed');
    const names = [[number], [`0${cow}`], [null, birthId], [number, birthId]];
    const treatments = Array.from({ length: chance.between(1, 4) }, () =>
      randomTreatment(chance, today, chance.oneOf(names), chance.oneOf(open)),
    );
    // A cow is held back by her own treatments that are under way and by withholding mobs that
    // list her. Planned treatments do not count, and `known` is not asked.
    const isClear =
      treatments.every(({ isClear, isPlanned }) => isClear || isPlanned) &&
      !mobs.some(({ record, withholdsOthers }) => withholdsOthers && record.animals!.some(isCow(cow)));
    return { treatments: [known, ...treatments], ready: isClear ? treatments : [] };
  });
  // Mobs with the same name count as one, so a withholding record holds back the others. A clear
  // mob has `withholdsOthers` false and cannot block itself.
  const readyMobs = mobs.filter(
    (mob) =>
      mob.isClear &&
      !mobs.some((other) => other.withholdsOthers && other.record.mobName === mob.record.mobName),
  );
  return {
    treatments: cows.flatMap(({ treatments }) => treatments.map(({ record }) => record)),
    drenches: mobs.flatMap(({ record }) => (record instanceof DrenchTreatment ? record : [])),
    dryCows: mobs.flatMap(({ record }) => (record instanceof DryCowTreatment ? record : [])),
    now: nowAt(halfDayOfJune(today) + chance.between(0, 11) * hour),
    ready: [...cows.flatMap(({ ready }) => ready), ...readyMobs]
      .map(({ record }) => record)
      .filter(({ status }) => status === 'Withholding'),
  };
}

const open = ['Treating', 'Withholding'];
/**
 * Compares as numbers, so '02' and 2 both mean cow 2.
 */
const isCow =
  (cow: number) =>
  ({ animalCode }: ListedAnimal) =>
    Number(animalCode) === cow;

function randomTreatment(chance: Chance, today: number, names: (string | null)[], status: string) {
  const { course, ...state } = randomCourse(chance, today, status);
  const [animalCode = null, birthId = null] = names;
  const record = treated('', {
    animalKestrow: { farm: { idFarmLogical: 100 }, animal: { animalCode, birthId } },
    ...course,
  });
  return { record, ...state };
}

/** A mob's name may be a number, like a cow's. */
function randomMob(chance: Chance, today: number) {
  const { course, isClear, isPlanned } = randomCourse(chance, today, chance.oneOf([...open, 'Completed']));
  const animals = [1, 2, 3, 4].filter(() => chance.between(0, 2) === 0).map((animalCode) => ({ animalCode }));
  const mobName = chance.oneOf(['1', 'Colts']);
  const kind = chance.oneOf([drenched, driedOff]);
  const record = kind(mobName, { ...course, animals });
  return { record, isClear, withholdsOthers: !isClear && !isPlanned && !!record.milkingWithholdingPeriod };
}

function randomCourse(chance: Chance, today: number, status: string) {
  const [start, count, step] = [chance.between(0, 30), chance.between(1, 4), chance.oneOf([1, 2, 4])];
  // Start and step are half-days: start 6, count 3 and step 2 plan doses at 6, 8 and 10.
  const planned = Array.from({ length: count }, (_, dose) => start + dose * step);
  // Doses are taken from the front of the plan without gaps, so `given.length` is the index of the
  // next one.
  const given = planned.slice(0, chance.between(0, count)).filter((dose) => dose <= today);
  const isTreating = status === 'Treating';
  const end = isTreating ? null : Math.max(start, ...given);
  const days = chance.between(0, 4);

  // Once all doses are given, that index lies past the plan, and comparing undefined with `today`
  // gives false.
  const isLate = isTreating && planned[given.length] < today;
  const lastDose = Math.max(...given, end ?? Math.max(...planned));
  const course = {
    externalGUID: crypto.randomUUID(),
    status,
    treatmentStartDate: halfDayOfJune(start),
    numberOfDoses: count,
    treatmentInterval: `${step * 12} hr`,
    treatmentDoses: given.map((dose) => ({
      externalGUID: crypto.randomUUID(),
      active: true,
      administeredDate: halfDayOfJune(dose),
    })),
    lastTreatmentDate: end === null ? null : halfDayOfJune(end),
    milkingWithholdingPeriod: days,
    milkingWithholdingType: 'Days',
  };
  // A withholding of n days takes 2n + 1 half-days, and one of 0 days takes none. With the last
  // dose at 10 and 2 days, the milk is clear from 15 on, the afternoon of 8 June.
  return {
    course,
    isClear: !isLate && lastDose + (days && 2 * days + 1) <= today,
    isPlanned: isTreating && start > today,
  };
}

/** Always 12 hours: no clock changes in winter. */
function halfDayOfJune(count: number): HalfDay {
  return (halfDay('1 Jun AM') + count * 12 * hour) as HalfDay;
}
