import { dose, halfDay, treated } from '@/testing/treatments';

import { addHalfDays, type HalfDay, nowAt } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { beginBy, getSortedActiveDoses, planOneMore } from '@/records/herd-treatments/doses';
import { isOpen, isTreating } from '@/records/herd-treatments/herd-treatment';
import { correctTreatment, endTreatment, withholdAgain } from '@/records/herd-treatments/stages';
import { kindOf } from '@/records/record-lists';

import { Chance } from '../../../dev-server/sample/chance.ts';
import { mergeEdit } from './edit';
import { merge, noteAnswers } from './merging';

const rules = kindOf('animalTreatments').mergeRules;
const start = halfDay('3 Jun AM');
const now = nowAt(halfDay('20 Jun AM'));

/** What people do with a cow's treatment. */
const steps: Record<string, (cow: AnimalTreatment, date: HalfDay, chance: Chance) => unknown> = {
  dose(cow, date) {
    if (!isTreating(cow)) return;
    const externalGUID = crypto.randomUUID();
    cow.treatmentDoses = [
      ...cow.treatmentDoses,
      { ...dose('3 Jun AM'), externalGUID, administeredDate: date },
    ];
    beginBy(cow, date);
    withholdAgain(cow);
  },
  end: (cow, date) => isTreating(cow) && endTreatment(cow, date, now),
  more: (cow) => isTreating(cow) && planOneMore(cow),
  leave: (cow, date, chance) =>
    isOpen(cow) &&
    Object.assign(cow, { status: chance.oneOf(['Sold', 'Dried Off']), otherOutcomeDate: date }),
  correct: (cow, _, chance) =>
    correctTreatment(cow, {
      numberOfDoses: chance.between(1, 4),
      milkingWithholdingPeriod: chance.oneOf([0, 2, 4, 8]),
    }),
};

/** As the server gives it back. */
const fromServer = (cow: AnimalTreatment): AnimalTreatment =>
  Object.assign({ ...cow }, { entered: undefined, updatedLocally: undefined });

/** What a farmer would read in it. */
function read(record: object) {
  const cow = record as AnimalTreatment;
  const { status, numberOfDoses, treatmentStartDate, lastTreatmentDate, milkingWithholdingPeriod } = cow;
  const doses = getSortedActiveDoses(cow).map(({ administeredDate }) => administeredDate);
  return { status, numberOfDoses, treatmentStartDate, lastTreatmentDate, milkingWithholdingPeriod, doses };
}

it('makes the same of what two people do with a treatment, whoever gets through first', () => {
  for (let seed = 0; seed < 400; seed++) {
    const chance = new Chance(`treatment ${seed}`);
    const done: string[] = [];
    const after = (before: AnimalTreatment, day: number, lastUpdatedDate: number) => {
      const record = { ...structuredClone(before), lastUpdatedDate };
      done.push(chance.oneOf(Object.keys(steps)));
      steps[done.at(-1)!](record, addHalfDays(start, day), chance);
      return mergeEdit({ record, seen: [before] }, before, rules);
    };
    let before = treated('42');
    for (let day = 0; day < chance.between(0, 5); day++) before = after(before, day, 1000);
    before = fromServer(before);
    const [one, other] = [after(before, 6, 2000), after(before, 7, 3000)];
    const [first, second] = [
      [one, other],
      [other, one],
    ].map(([sent, waiting]) => {
      const mine = noteAnswers({ ...fromServer(waiting), updatedLocally: true }, before, rules);
      return read(merge(fromServer(sent), mine, rules));
    });
    expect(first, `${seed}: ${done.join(', ')}`).toEqual(second);
  }
});
