/*
 * Tests the monthly figures about cows, both as numbers for the month cards and as the reports
 * behind them. Treatments are built from a start and a number of half-days, and a report is
 * flattened into lines of text, so that its total, its disclaimer and its groups can be compared
 * at once. The cases dwell on borders between months, on clock changes and on cows that have more
 * than one record.
 */
import { formatDate } from '@/core/dates/format';
import { type Day, type HalfDay, nowAt } from '@/core/dates/time';
import { type AnimalTreatment } from '@/records/animal-treatment';
import { farmTime } from '@/testing/farm-time';
import { found, treated } from '@/testing/treatments';

import { type Case } from './animal-groups';
import { animalMonths, diseaseMonth, outOfVatMonth } from './animal-months';
import { type ReportView } from './report';

/**
 * Takes a month as YYYY-MM and gives its first day in farm time.
 */
const month = (date: string) => farmTime<Day>(`${date}-01`);
/** One dose, after which milk is withheld for a number of half-days. */
const withheld = (from: string, halfDays: number, cow = '7', but: Partial<AnimalTreatment> = {}) =>
  treated(cow, {
    treatmentStartDate: farmTime<HalfDay>(from),
    numberOfDoses: 1,
    milkingWithholdingPeriod: Math.max(halfDays - 1, 0) * 12,
    milkingWithholdingType: 'Hours',
    ...but,
  });
/**
 * Gives the total first, then the disclaimer if there is one, then a line for each group. A chart
 * that is a mere text has no total, so it fails the test with that text.
 */
const said = <T>({ chart, groups }: ReportView<T>) => {
  if (typeof chart === 'string') throw new Error(chart);
  const lines = [`${chart.total.figure} ${chart.total.caption}`, ...(chart.leavesOut ?? [])];
  return [...lines, ...groups.map(({ heading, badge }) => `${heading}: ${badge}`)];
};

// Two half-days make a day. Three from noon on 31 March are one in March (0.5) and two in April
// (1). A clock change must not alter the count: 4 half-days remain 2 days.
it.each([
  ['over the end of summer time', '2024-04-06 12:00', 4, { '2024-04': 2 }],
  ['over the start of summer time', '2024-09-28 12:00', 4, { '2024-09': 2 }],
  ['into another month', '2024-03-31 12:00', 3, { '2024-03': 0.5, '2024-04': 1 }],
  ['into another season', '2024-05-31 12:00', 3, { '2024-05': 0.5, '2024-06': 1 }],
  ['into the first month of all', '2023-05-31 12:00', 3, { '2023-06': 1 }],
  ['not at all', '2024-04-06 12:00', 0, {}],
])('counts days out of the vat %s', (_, from, halfDays, expected) => {
  // In October 2024 the months begin with June 2023, which makes 17. Hence the half-day of 31 May
  // 2023 is left out above.
  const months = animalMonths([withheld(from, halfDays)], nowAt(farmTime('2024-10-05')));
  const days = months.map(({ timestamp, daysOutOfVat }) => [formatDate(timestamp, 'YYYY-MM'), daysOutOfVat]);
  expect(months).toHaveLength(17);
  // Months with 0 days are dropped, so the table needs to name just the others.
  expect(Object.fromEntries(days.filter(([, days]) => days))).toEqual(expected);
});

it('counts a cow once, whatever she was treated for, but says so', () => {
  const treatments = [
    withheld('2024-04-10', 4, '42'),
    withheld('2024-04-11', 4, '042', { disease: { name: 'Lameness' } }),
    withheld('2024-04-11', 2, '8'),
    withheld('2024-05-01', 2),
  ];
  // Cow 42 is out for 2 days from the 10th and, as 042, for 2 from the 11th: 3 different days. Cow
  // 8 adds 1, which makes 4. The groups add up to 3 + 2 = 5, hence the disclaimer. The treatment
  // of May plays no part.
  expect(said(outOfVatMonth(treatments, month('2024-04')))).toEqual([
    '4 Days Out of Vat: April 2024\n(Based on estimated returns for Animal Treatments)',
    '4 days excludes duplicate days where the same animal was out of the vat for 2 or more different conditions. If these days were included the total would be 5 days.',
    'Mastitis: 3 Days',
    'Lameness: 2 Days',
  ]);
  // Midnight and 09:00 lie in the same half-day, so the second treatment adds nothing to the 2
  // days.
  const atNine = withheld('2024-04-10 09:00', 4, '42');
  expect(said(outOfVatMonth([withheld('2024-04-10', 4, '42'), atNine], month('2024-04')))[0]).toContain(
    '2 Days',
  );
  expect(said(outOfVatMonth([], month('2024-04')))).toEqual([
    '0 Days Out of Vat: April 2024\n(Based on estimated returns for Animal Treatments)',
  ]);
});

describe('of mastitis and lameness', () => {
  const ill = (name: string, but = {}) => withheld('2024-06-01', 0, '7', { disease: { name }, ...but });
  const june = month('2024-06');

  // The numbers are the cows expected under mastitis and under lameness in June. An observed date
  // goes before the start of treatment, so a cow found on 31 May doesn't count in June though her
  // treatment began there.
  it.each<[string, Case, mastitis: number, lameness: number]>([
    ['any mastitis', ill('Dry Period MASTITIS'), 1, 0],
    ['a lame cow', ill('Lame (Foot Rot)'), 0, 1],
    ['laminitis', ill('Laminitis'), 0, 1],
    ['what was written', ill('Other', { otherDiseaseDetail: 'A bit of mastitis' }), 1, 0],
    ['no other disease', ill('Bloat'), 0, 0],
    ['a cow that was found sick', found('7', { observedDate: farmTime('2024-06-30 12:00') }), 0, 1],
    ['not one found earlier', ill('Mastitis', { observedDate: farmTime('2024-05-31 12:00') }), 0, 0],
  ])('a month has %s, on its card as in its report', (_, record, mastitis, lameness) => {
    // With a time in June, the last card is that of June.
    const card = animalMonths([record], nowAt(farmTime('2024-06-30'))).at(-1)!;
    expect([card.animalsWithMastitis, card.animalsWithLameness]).toEqual([mastitis, lameness]);
    // One line for the total, and one for the group if the record belongs to this type.
    expect(said(diseaseMonth([record], 'Mastitis', june))).toHaveLength(1 + mastitis);
    expect(said(diseaseMonth([record], 'Lameness', june))).toHaveLength(1 + lameness);
  });

  it('tells of cows in two groups', () => {
    // All three are of cow 7. She counts once in each of the two groups and once in the total, so
    // the sum is 2 and the total 1.
    const records = [ill('Mastitis'), ill('Mastitis'), ill('Chronic Mastitis')];
    expect(said(diseaseMonth(records, 'Mastitis', june))).toEqual([
      '1 Animal With Mastitis: June 2024\n(Includes treatments started and animals observed sick in June)',
      '1 animal excludes duplicate animals where the same animal had 2 or more different Mastitis conditions. If these animals were included the total would be 2 animals.',
      'Mastitis: 1 Animal',
      'Chronic Mastitis: 1 Animal',
    ]);
  });
});
