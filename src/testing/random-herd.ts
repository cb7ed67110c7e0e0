import { type HalfDay, type Now, nowAt } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';

import { Chance } from '../../dev-server/sample/chance.ts';
import { halfDay, treated } from './treatments';

/** Treatments of a few cows, and the rule of their return to the vat told once more, dose by dose. */
export interface RandomHerd {
  readonly treatments: readonly AnimalTreatment[];
  readonly now: Now;
  /** Those after which a cow can go back now. */
  readonly ready: readonly AnimalTreatment[];
}

const hour = 3_600_000;

export function randomHerd(name: string): RandomHerd {
  const chance = new Chance(name);
  const today = chance.between(10, 30);
  const cows = [1, 2, 3, 4].map((cow) => {
    const number = `${cow}`;
    const birthId = `ABCD-19-${cow}`;
    // Somebody once wrote down which birth id belongs to the number.
    const known = randomTreatment(chance, today, [number, birthId], 'Completed');
    const names = [[number], [`0${cow}`], [null, birthId], [number, birthId]];
    const treatments = Array.from({ length: chance.between(1, 4) }, () =>
      randomTreatment(chance, today, chance.oneOf(names), chance.oneOf(['Treating', 'Withholding'])),
    );
    return [known, ...treatments];
  });
  const ready = cows
    .filter((treatments) => treatments.every(({ isClear }) => isClear))
    .flatMap((treatments) => treatments.filter(({ record }) => record.status === 'Withholding'));
  return {
    treatments: cows.flat().map(({ record }) => record),
    now: nowAt(halfDayOfJune(today) + chance.between(0, 11) * hour),
    ready: ready.map(({ record }) => record),
  };
}

function randomTreatment(chance: Chance, today: number, names: (string | null)[], status: string) {
  const [start, count, step] = [chance.between(0, 30), chance.between(1, 4), chance.oneOf([1, 2, 4])];
  const planned = Array.from({ length: count }, (_, dose) => start + dose * step);
  const given = planned.slice(0, chance.between(0, count)).filter((dose) => dose <= today);
  const isTreating = status === 'Treating';
  const end = isTreating ? null : Math.max(start, ...given);
  const days = chance.between(0, 4);

  const isLate = isTreating && planned[given.length] < today;
  const lastDose = Math.max(...given, end ?? Math.max(...planned, isLate ? today : 0));
  const isClear = !isLate && lastDose + (days && 2 * days + 1) <= today;
  const [animalCode = null, birthId = null] = names;
  const record = treated('', {
    externalGUID: crypto.randomUUID(),
    animalKestrow: { farm: { idFarmLogical: 100 }, animal: { animalCode, birthId } },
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
  });
  return { record, isClear: status === 'Completed' || isClear };
}

/** No clock is changed in winter: each has 12 hours. */
function halfDayOfJune(count: number): HalfDay {
  return (halfDay('1 Jun AM') + count * 12 * hour) as HalfDay;
}
