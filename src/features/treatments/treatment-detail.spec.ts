/*
 * Checks the status, actions and facts shown for a cow or a group, at one fixed moment. Cases lay
 * a few fields over a default treatment, put it in a small farm and compare what the standing
 * says. The farm matters as much as the group, because a second treatment or a drench there can
 * postpone the return to the vat.
 */
import { type AnimalTreatment } from '@/records/animal-treatment';
import { type DrenchTreatment } from '@/records/drench-treatment';
import { dose, drenched, halfDay, halfDayText, nowIs, treated } from '@/testing/treatments';

import { getAnimalOrBirthId } from './cow';
import { leastFarAlong, treatmentFacts, treatmentStanding, withholdingFacts } from './treatment-detail';

const now = nowIs('5 Jun 16:30');
/**
 * The return date that follows from this last dose is 4 Jun PM, five half-days later. At 5 Jun
 * 16:30 that has passed, so a cow with these fields is clear unless something else holds her back.
 */
const withheld = { status: 'Withholding', lastTreatmentDate: halfDay('2 Jun AM') };

const farmWith = (animalTreatments: AnimalTreatment[], drenchTreatments: DrenchTreatment[] = []) => ({
  animalTreatments,
  drenchTreatments,
  dryCowTreatments: [],
});

/** The band, what can be done next, and what else. */
function read(group: AnimalTreatment[], others: AnimalTreatment[] = [], readOnly = false) {
  // The group itself must be in the farm too, since return dates are worked out from the farm's
  // lists and not from the records.
  const standing = treatmentStanding(
    { records: group, farm: farmWith([...group, ...others]), now },
    readOnly,
  );
  // The default makes absent actions read like an empty list. A test that needs to tell them apart
  // must look at the standing itself.
  const labels = (actions: typeof standing.actions = []) => actions.map((action) => action.label(group));
  const { at, messages = [], actions, otherActions, editedOn } = standing;
  return [at, messages, labels(actions), labels(otherActions), !!editedOn];
}

describe('What can be done for a cow', () => {
  const open = ['Complete Treatment', 'Other Outcome'];
  // Each row gives the fields that differ from the default, then the stage index, messages,
  // actions, other actions and whether she can be edited. The last two rows differ in the
  // withholding period: with null, the same last dose gives 6 Jun AM instead of 4 Jun PM, so she
  // is still withheld.
  it.each<[string, Partial<AnimalTreatment>, ReturnType<typeof read>]>([
    [
      'who has had one of three doses',
      { treatmentDoses: [dose('3 Jun AM')] },
      [0, [], ['Give 2nd Dose'], open, true],
    ],
    [
      'who has had all her doses',
      { numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] },
      [0, ['All Doses Given'], [], open, true],
    ],
    [
      'whose milk is withheld',
      { ...withheld, lastTreatmentDate: halfDay('4 Jun AM') },
      [
        1,
        ['Withholding for 4 milkings', 'Estimated Return to Vat: 6 Jun 2024 PM'],
        [],
        ['Other Outcome'],
        true,
      ],
    ],
    ['who is clear again', withheld, [1, [], ['Return to Vat'], ['Other Outcome'], true]],
    [
      'who is back in the vat',
      { status: 'Completed', returnedToVATDate: halfDay('4 Jun PM'), threeTitter: 'Yes' },
      [3, ['Returned to Vat: 4 Jun 2024 PM', '3 Titter'], [], [], false],
    ],
    [
      'who has left the herd',
      { status: 'Other', otherOutcomeDetail: 'House cow', otherOutcomeDate: halfDay('4 Jun AM') },
      [3, ['House cow: 4 Jun 2024'], [], [], false],
    ],
    ['whose record was imported', { ...withheld, externalProvider: 'MINDA Live' }, [1, [], [], [], false]],
    [
      'whose import does not say how long her milk is withheld',
      { ...withheld, externalProvider: 'MINDA Live', milkingWithholdingPeriod: null },
      [1, ['Withholding', 'Estimated Return to Vat: 6 Jun 2024 AM'], [], [], false],
    ],
  ])('%s', (_, but, says) => {
    expect(read([treated('7', but)])).toEqual(says);
  });

  it('is nothing where one only looks something up, and nothing is said before it is known', () => {
    const cow = treated('7', withheld);
    // Read-only takes away the actions and the edit page but leaves the stage.
    expect(read([cow], [], true)).toEqual([1, [], [], [], false]);
    // Without a farm there is no stage, message or action yet, just what the records alone can
    // tell.
    expect(treatmentStanding({ records: [cow], now }, false)).toEqual({
      heading: 'COW 7',
      stages: ['Treating', 'Withholding', 'Completed'],
    });
  });

  it('depends on all her treatments', () => {
    const other = treated('7', { externalGUID: 'other' });
    const message = 'Estimated Return to Vat: 10 Jun 2024 AM';
    // Her own withheld record would be clear since 4 Jun PM; the open one moves her to 10 Jun AM
    // and takes away the return.
    const says = [1, ['Withholding for Multiple Treatments', message], [], ['Other Outcome'], true];
    expect(read([treated('7', withheld)], [other])).toEqual(says);
  });
});

it('returns cows together only when each of them is clear', () => {
  const group = [treated('7', withheld), treated('ABCD-19-123', withheld)];
  // Other Outcome and editing are missing here because both are for a single cow.
  expect(read(group)).toEqual([1, [], ['Return to Vat'], [], false]);
  // One open treatment of the second cow is enough to hold back the first as well.
  const [, messages, actions] = read(group, [treated('ABCD-19-123', { externalGUID: 'other' })]);
  expect([messages, actions]).toEqual([
    ['Withholding for Multiple Treatments', 'Estimated Return to Vat: 10 Jun 2024 AM'],
    [],
  ]);
  const standing = treatmentStanding({ records: group, farm: farmWith(group), now }, false);
  expect(standing.heading).toBe('COWS 7, ABCD-19-123');
  // The date stays the calculated one, even though it lies before now.
  expect(halfDayText(standing.returnDate)).toBe('4 Jun PM');
});

// Expected are the stage, the label of the first action, and the cows it is for, in order. In the
// second case cow 8 has had one dose and cow 7 two, so 8 leads and the 2nd dose is due. In the
// last case 8 leads although she starts on 9 Jun, because a cow who lacks a dose goes before one
// who has had all of hers.
it.each<[string, Partial<AnimalTreatment>[], (string | number)[]]>([
  [
    'is still withheld when one is sold',
    [{ status: 'Sold', otherOutcomeDate: halfDay('5 Jun AM') }, withheld, withheld],
    [1, 'Return to Vat', '8', '9'],
  ],
  [
    'goes on when one has had more doses',
    [{ treatmentDoses: [dose('3 Jun AM'), dose('4 Jun AM')] }, { treatmentDoses: [dose('3 Jun AM')] }],
    [0, 'Give 2nd Dose', '8', '7'],
  ],
  ['goes on when one has ended hers', [withheld, {}], [0, 'Give 1st Dose', '8']],
  [
    'goes on when one has had all doses',
    [{ numberOfDoses: 1, treatmentDoses: [dose('3 Jun AM')] }, { treatmentStartDate: halfDay('9 Jun AM') }],
    [0, 'Give 1st Dose', '8', '7'],
  ],
])('lets the cow speak for her group who is least far along: it %s', (_, cows, told) => {
  const group = cows.map((but, index) => treated(`${7 + index}`, but));
  const { heading, at, actions } = treatmentStanding({ records: group, farm: farmWith(group), now }, false);
  const next = leastFarAlong(group);
  // The heading names the whole group in its given order, also those whom the action leaves out.
  expect(heading).toBe(`COWS ${group.map((_, index) => 7 + index).join(', ')}`);
  expect([at, actions![0].label(next), ...next.map(getAnimalOrBirthId)]).toEqual(told);
});

it('is withheld as long as a drench that names her', () => {
  const cow = treated('7', withheld);
  // The drench names her by the number 7, while her own record has the text '7'; the two must
  // still match.
  const drench = drenched('Colts', { animals: [{ animalCode: 7 }] });
  const standing = treatmentStanding({ records: [cow], farm: farmWith([cow], [drench]), now }, false);
  expect(standing.messages).toEqual([
    'Withholding for Multiple Treatments',
    'Estimated Return to Vat: 10 Jun 2024 AM',
  ]);
  // Absent and not empty: a withheld standing sets no actions at all.
  expect(standing.actions).toBeUndefined();
});

it('says what was done', () => {
  const group = [
    treated('7', { affectedAreas: ['Right Back', 'Left Front'], method: 'Oral' }),
    treated('8', { affectedAreas: ['Left Front', 'Right Front'] }),
  ];
  // Areas are gathered from both cows, without doubles and front first, whereas Method comes from
  // the leading cow, 7.
  expect(Object.assign({}, ...treatmentFacts(group))).toEqual({
    Disease: 'Mastitis',
    Treatment: 'Orbacef',
    Doses: 3,
    'Amount/Dose': '2 tubes',
    'Dose Interval': '24 Hours',
    'Area Affected': 'LF,RF,RB',
    Method: 'Oral',
    'Admin By': 'Farm',
  });
  // For a drug called Other the free text is shown, and a single dose has no interval.
  const other = treated('7', {
    disease: { name: 'Other' },
    drug: { name: 'Other' },
    otherDrugDetail: 'Cold water',
    numberOfDoses: 1,
  });
  expect(Object.assign({}, ...treatmentFacts([other]))).toMatchObject({
    Disease: 'Other',
    Treatment: 'Cold water',
    'Dose Interval': 'None',
    'Area Affected': 'None',
  });
});

it.each([
  [
    { milkingWithholdingPeriod: 4, extendWhpBy24Hrs: 'Yes' as const, meatWithholdingPeriod: 1 },
    ['4 Milkings', 'Twice a Day', 'Yes', '1 Day'],
  ],
  [{ milkingWithholdingPeriod: 1, milkingWithholdingType: 'Days' }, ['1 Day', undefined, 'No', 'None']],
  [{ milkingWithholdingPeriod: 0 }, ['None', undefined, undefined, 'None']],
])('says how long milk and meat are withheld: %o', (but, says) => {
  // Compares values in the order of the lines: milk period, milking frequency, extension, meat
  // period. An undefined value keeps its place, as for a period of 0, where an extension would
  // mean nothing.
  expect(Object.values(Object.assign({}, ...withholdingFacts(treated('7', but))))).toEqual(says);
});
