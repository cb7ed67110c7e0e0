import { dose, halfDay, treated, vaccinated } from '@/testing/treatments';

import { type AnimalTreatment } from './animal-treatment';
import { type FeedRecord } from './feed-object-base';
import { keepDoses, keepLatestAnswers } from './merging';

const doses = (...names: string[]) =>
  ({ treatmentDoses: names.map((externalGUID) => ({ externalGUID, active: true })) }) as FeedRecord;
const checks = (dates: Record<string, number | undefined>) =>
  ({
    content: { checks: Object.entries(dates).map(([type, lastUpdatedDate]) => ({ type, lastUpdatedDate })) },
  }) as FeedRecord;

it.each([
  ['a dose that only the other phone knew', doses('A'), doses('A', 'B'), doses('A', 'B')],
  ['the first one', { treatmentDoses: null } as FeedRecord, doses('A'), doses('A')],
  ['nothing when both know all', doses('A', 'B'), doses('B'), undefined],
  ['nothing of a record without doses', doses('A'), { treatmentDoses: null } as FeedRecord, undefined],
])('keeps %s', (_what, left, lost, expected) => {
  const before = structuredClone(left);
  expect(keepDoses(left, lost)).toBe(!!expected);
  expect(left).toEqual(expected ?? before);
});

it('leaves a dose switched off that the other phone still counts', () => {
  const left = { treatmentDoses: [{ externalGUID: 'A', active: false }] } as FeedRecord;
  expect(keepDoses(left, doses('A'))).toBe(false);
  expect(left).toMatchObject({ treatmentDoses: [{ active: false }] });
});

it.each([
  ['5 Jun AM', 'Withholding', null],
  ['3 Jun AM', 'Completed', halfDay('6 Jun AM')],
])(
  'withholds a cow again whose return came too early after a dose of %s',
  (day, status, returnedToVATDate) => {
    const ended = { lastTreatmentDate: halfDay('3 Jun AM'), returnedToVATDate: halfDay('6 Jun AM') };
    const left = treated('42', { status: 'Completed', ...ended });
    expect(keepDoses(left, treated('42', { treatmentDoses: [dose(day)] }))).toBe(true);
    expect(left).toMatchObject({ status, returnedToVATDate });
  },
);

it('withholds a cow that got two drugs for as long as the one that keeps her out longer', () => {
  const [short, long] = [
    { milkingWithholdingPeriod: 0 },
    { milkingWithholdingPeriod: 7, extendWhpBy24Hrs: 'Yes' },
  ];
  const drugs = [
    { ...short, meatWithholdingPeriod: 30 },
    { ...long, meatWithholdingPeriod: 9 },
  ] as Partial<AnimalTreatment>[];
  for (const [here, there] of [drugs, drugs.toReversed()]) {
    const left = treated('42', here);
    keepDoses(left, treated('42', { ...there, treatmentDoses: [dose('3 Jun AM')] }));
    expect(left).toMatchObject({ ...long, meatWithholdingPeriod: 30 });
  }
});

it('leaves a vaccinated mob in the vat that got two doses', () => {
  const left = vaccinated('Heifers', { status: 'Completed', returnedToVATDate: halfDay('3 Jun AM') });
  keepDoses(left, vaccinated('Heifers', { treatmentDoses: [dose('4 Jun AM')] }));
  expect(left).toMatchObject({ status: 'Completed' });
});

it.each([
  ['answered later', { CLAWS: 5, FILTER: 5 }, { CLAWS: 6, FILTER: 4 }, { CLAWS: 6, FILTER: 5 }],
  ['answered only there', { CLAWS: undefined }, { CLAWS: 2, DRUG_EXPIRY: 3 }, { CLAWS: 2, DRUG_EXPIRY: 3 }],
  ['answered nowhere', { CLAWS: 5 }, { CLAWS: 5, DRUG_EXPIRY: undefined }, undefined],
])('keeps of a month’s checks the one %s', (_what, left, lost, expected) => {
  const month = checks(left);
  expect(keepLatestAnswers(month, checks(lost))).toBe(!!expected);
  expect(month).toEqual(checks(expected ?? left));
});

it.each([
  [undefined, 'FARM_DRIED_OFF', 'FARM_DRIED_OFF'],
  ['SUBMITTED_VIA_APP', 'FARM_DRIED_OFF', 'SUBMITTED_VIA_APP'],
  ['FARM_DRIED_OFF', undefined, 'FARM_DRIED_OFF'],
])('makes of a month that is %s here and was %s there one that is %s', (status, lost, expected) => {
  const month = { ...checks({}), status };
  expect(keepLatestAnswers(month, { ...checks({}), status: lost } as FeedRecord)).toBe(status !== expected);
  expect(month.status).toBe(expected);
});
