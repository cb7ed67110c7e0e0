import { type SickAndDiseasedRecord } from '@/records/animal-treatment';
import { readTab } from '@/testing/record-tabs';
import { found, halfDay, treated } from '@/testing/treatments';

import { sickPage } from './sick-detail';
import { sickTabs } from './sick-tabs';

const ended = (cow: string, outcome: string, day: string, but = {}) =>
  found(cow, { outcome, outcomeDate: halfDay(day), ...but });
const becameTreatment = treated('5', {
  outcome: 'Treatment Added',
  outcomeDate: halfDay('4 Jun AM'),
  treatmentStartDate: halfDay('6 Jun PM'),
}) as unknown as SickAndDiseasedRecord;

it('lists who is sick, the longest first, and what became of the others, the latest first', () => {
  const records = [
    found('10'),
    found('9', { disease: { name: null } }),
    found('11', {
      observedDate: halfDay('2 Jun AM'),
      disease: { name: 'Other' },
      otherDiseaseDetail: 'Off feed',
    }),
    ended('7', 'Sold', '3 Jun AM'),
    ended('8', 'Other', '5 Jun AM', { outcomeDetail: 'House cow' }),
    ended('6', 'Recovered', '4 Jun AM'),
    found('4', { outcome: 'Culled' }),
    becameTreatment,
  ];
  const sick = 'REMOVE, Add Treatment, Record Outcome';
  expect(sickTabs(records).map(readTab)).toEqual([
    [
      0,
      undefined,
      `11 | Off feed | Sick | Observed Date Sun 2 Jun 2024 | ${sick}`,
      `9 | -- | Sick | Observed Date Mon 3 Jun 2024 | ${sick}`,
      `10 | Lameness | Sick | Observed Date Mon 3 Jun 2024 | ${sick}`,
    ],
    [
      0,
      undefined,
      '8 | Lameness | House cow | Wed 5 Jun 2024 | REMOVE',
      '5 | Mastitis | Treatment Added | Thu 6 Jun 2024 | REMOVE',
      '6 | Lameness | Recovered | Tue 4 Jun 2024 | REMOVE',
      '7 | Lameness | Sold | Mon 3 Jun 2024 | REMOVE',
      '4 | Lameness | Culled | REMOVE',
    ],
  ]);
});

it.each([
  [
    found('12', { affectedAreas: ['Left Front', 'Right Back'], separationDate: halfDay('3 Jun AM') }),
    ['Add Treatment', 'Record Outcome', 'EDIT'],
    { Disease: 'Lameness', 'Area Affected': 'LF, RB' },
    ['Observed Date: Mon 3 Jun 2024', 'Separated Date: Mon 3 Jun 2024', 'Outcome Date: TBC'],
  ],
  [
    ended('12', 'Other', '5 Jun PM', { outcomeDetail: 'House cow' }),
    ['House cow', 'Outcome Recorded: 5 Jun 2024'],
    { Disease: 'Lameness', 'Area Affected': 'None', Outcome: 'House cow' },
    ['Observed Date: Mon 3 Jun 2024', 'Outcome Date: Wed 5 Jun 2024'],
  ],
])('says on her page how she is, and what can be done: %#', (record, says, facts, dates) => {
  const { standing, facts: shown = [], milestones = [] } = sickPage(record);
  const { messages = [], actions = [], otherActions = [], editedOn } = standing;
  const labels = [...actions, ...otherActions].map((action) => action.label([record]));
  expect([...messages, ...labels, ...(editedOn ? ['EDIT'] : [])]).toEqual(says);
  expect(Object.assign({}, ...shown)).toEqual(facts);
  expect(milestones.map(({ title, lines }) => `${title}: ${lines}`)).toEqual(dates);
});
