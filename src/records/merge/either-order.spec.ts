import { type AnimalTreatment } from '@/records/animal-treatment';
import { type AnyRecord } from '@/records/feed-object-base';
import { beginBy, getSortedActiveDoses } from '@/records/herd-treatments/doses';
import { correctTreatment, endTreatment, withholdAgain } from '@/records/herd-treatments/stages';
import { getEstimatedRTVDate } from '@/records/herd-treatments/withholding';
import { kindOf } from '@/records/record-lists';
import { dose, halfDay, nowIs, treated } from '@/testing/treatments';

import { comparable } from './fields';
import { merge, noteAnswers } from './merging';

type Deed = (cow: AnimalTreatment) => void;
const now = nowIs('20 Jun 08:00');
const gives =
  (day: string): Deed =>
  (cow) => {
    cow.treatmentDoses = [...cow.treatmentDoses, dose(day)];
    beginBy(cow, halfDay(day));
    withholdAgain(cow);
  };
const corrects =
  (answers: Partial<AnimalTreatment>): Deed =>
  (cow) =>
    correctTreatment(cow, answers);
const ends =
  (day: string): Deed =>
  (cow) =>
    endTreatment(cow, halfDay(day), now);
const then =
  (...deeds: Deed[]): Deed =>
  (cow) =>
    deeds.forEach((deed) => deed(cow));
const returns: Deed = (cow) =>
  Object.assign(cow, { status: 'Completed', returnedToVATDate: getEstimatedRTVDate(cow) });

const deeds: Record<string, Deed> = {
  'gives the first dose': gives('3 Jun AM'),
  'gives a dose before the start': gives('2 Jun PM'),
  'gives a late dose': gives('9 Jun PM'),
  'withholds no milk': corrects({ milkingWithholdingPeriod: 0 }),
  'withholds more milk': corrects({ milkingWithholdingPeriod: 20 }),
  'withholds more meat': corrects({ meatWithholdingPeriod: 30 }),
  'plans a single dose': corrects({ numberOfDoses: 1 }),
  'plans more doses': corrects({ numberOfDoses: 5, treatmentInterval: '48 hr' }),
  'moves the start': corrects({ treatmentStartDate: halfDay('5 Jun AM') }),
  'enters another drug': corrects({
    drug: { name: 'Ketomax' },
    milkingWithholdingPeriod: 0,
    amountPerDose: 9,
  }),
  'writes a note': corrects({ notes: 'Kicks' }),
  'ends it early': ends('3 Jun PM'),
  'ends it late': ends('8 Jun AM'),
  'ends it, and returns her': then(ends('4 Jun AM'), returns),
  'gives a dose, ends it, and returns her': then(gives('5 Jun PM'), ends('5 Jun PM'), returns),
  'sells her': (cow) => Object.assign(cow, { status: 'Sold', otherOutcomeDate: halfDay('6 Jun AM') }),
  'dries her off': (cow) =>
    Object.assign(cow, { status: 'Dried Off', otherOutcomeDate: halfDay('4 Jun AM') }),
  'removes it': (cow) => (cow.active = false),
};

it('comes to the same whoever of two people gets through first', () => {
  const { mergeRules } = kindOf('animalTreatments');
  const before = { ...treated('42'), lastUpdatedDate: 1000 } as AnyRecord;
  const versionAfter = (deed: Deed, lastUpdatedDate: number) => {
    const version = structuredClone(before);
    deed(version as AnimalTreatment);
    return noteAnswers({ ...version, lastUpdatedDate, updatedLocally: true }, before, mergeRules);
  };
  const onServer = (version: AnyRecord) => ({ ...version, entered: undefined, updatedLocally: undefined });
  const outcomeOf = ([theirs, mine]: AnyRecord[]) => {
    const merged = merge(onServer(theirs), mine, mergeRules) as AnimalTreatment;
    return comparable({ ...merged, treatmentDoses: getSortedActiveDoses(merged) });
  };
  const names = Object.keys(deeds);
  const pairs = names.flatMap((one, index) => names.slice(index).map((other) => [one, other]));
  const differing = pairs.filter(([one, other]) => {
    const versions = [versionAfter(deeds[one], 2000), versionAfter(deeds[other], 3000)];
    return outcomeOf(versions) !== outcomeOf(versions.toReversed());
  });
  expect(differing).toEqual([]);
});
