/*
 * Runs the animal reports on made-up treatments and compares what they would show. `look` calls
 * `view` directly with the period of a range, so neither components nor services are involved. The
 * moment is fixed just after a season began, and the treatments lie at the edges: the turn of a
 * season, equal counts, names and numbers written in different ways, and periods without any
 * treatment.
 */
import { formatDate } from '@/core/dates/format';
import { type HalfDay, nowAt } from '@/core/dates/time';
import { farmTime } from '@/testing/farm-time';
import { treated } from '@/testing/treatments';

import { type ReportChart } from './report';
import { periodOf, type ReportDateRange } from './report-period';
import { animalsReport, diseasesReport, treatmentsReport } from './treatment-reports';

/**
 * At this moment `3months` starts on 1 March 2024, `season` on 1 June 2024 and `lastSeason` on 1
 * June 2023.
 */
const now = nowAt(farmTime('2024-06-03 09:00'));
const on = (date: string, cow = '7', but = {}) =>
  treated(cow, { treatmentStartDate: farmTime<HalfDay>(date), ...but });
/**
 * For the name "Other" the detail is what the report shows, as the bars for Bloat below expect.
 */
const ill = (name: string | null, otherDiseaseDetail?: string) =>
  on('2024-06-01', '7', { disease: { name }, otherDiseaseDetail });
const look = (
  report: typeof animalsReport,
  range: ReportDateRange,
  ...animalTreatments: ReturnType<typeof on>[]
) => report.view({ animalTreatments }, periodOf(range, now), now);
const said = ({ figure, caption }: ReportChart['total']) => `${figure} ${caption}`;

// The eleven cases form eight groups: "Bloat" and "Bloat " count as one, and a missing name
// becomes "--". Equal counts are ordered by name without regard to case, so "mastitis" comes after
// "Lameness".
it('counts all cases, and draws the five diseases with the most of them', () => {
  const cases = [
    ...['mastitis', 'Milk Fever', 'mastitis', 'Lameness', 'Lameness', 'Injury', 'Metritis'].map((name) =>
      ill(name),
    ),
    ill('Other', 'Constructor'),
    ill('Other', 'Bloat'),
    ill('Other', 'Bloat '),
    ill(null),
  ];
  const { chart, groups } = look(diseasesReport, '3months', ...cases);
  const { total, bars } = chart as ReportChart;
  expect(said(total)).toBe('11 Total Cases Since 1 March 2024');
  expect(bars.map((bar) => `${bar.of}: ${said(bar)}`)).toEqual([
    'Bloat: 2 Cases Since 1 March 2024',
    'Lameness: 2 Cases Since 1 March 2024',
    'mastitis: 2 Cases Since 1 March 2024',
    '--: 1 Case Since 1 March 2024',
    'Constructor: 1 Case Since 1 March 2024',
  ]);
  // Groups beyond the fifth get no bar but stay in the list.
  expect(groups.map(({ key }) => key).slice(5)).toEqual(['Injury', 'Metritis', 'Milk Fever']);
});

// The treatment of 1 July falls within `3months`, which has no end, but the bars stop at June, so
// the total is 2 and not 3. Last season takes in 1 June 2023 and 31 May 2024, and neither the day
// before nor the day after.
it.each<[ReportDateRange, string, string]>([
  ['3months', '2 Total Treatments Since 1 March 2024', 'Mar 0, Apr 0, May 1, Jun 1'],
  ['season', '1 Total Treatment Since 1 June 2024', 'Jun 1'],
  [
    'lastSeason',
    '2 Total Treatments Last Season',
    'Jun 1, Jul 0, Aug 0, Sep 0, Oct 0, Nov 0, Dec 0, Jan 0, Feb 0, Mar 0, Apr 0, May 1',
  ],
])('has a bar for each month at the turn of a season: %s', (range, total, months) => {
  const dates = ['2023-05-31 12:00', '2023-06-01', '2024-05-31 12:00', '2024-06-01', '2024-07-01'];
  const chart = look(animalsReport, range, ...dates.map((date) => on(date))).chart as ReportChart;
  expect(said(chart.total)).toBe(total);
  expect(chart.bars.map((bar) => `${formatDate(bar.of as number, 'MMM')} ${bar.value}`).join(', ')).toBe(
    months,
  );
});

// "42" and "042" are one cow. Her heading is written as in her latest treatment, that of 3 May,
// and her place follows the number and not the text.
it('knows a cow by her number, however it is written', () => {
  const { groups } = look(
    animalsReport,
    '3months',
    on('2024-05-01', '42'),
    on('2024-05-02', 'ABCD-9-123'),
    on('2024-05-03', '042'),
    on('2024-05-04', '5'),
  );
  expect(groups.map(({ heading, badge }) => `${heading}: ${badge}`)).toEqual([
    '5: Treatments 1',
    '9-123: Treatments 1',
    '042: Treatments 2',
  ]);
  expect(groups[2].records.map(({ treatmentStartDate }) => formatDate(treatmentStartDate, 'D MMM'))).toEqual([
    '3 May',
    '1 May',
  ]);
});

// A treatment on 1 June 2023 is outside the three months but within last season, so another range
// would show it. One a day earlier is in no range, which makes the report unused.
it.each([
  ['2023-06-01', /selected time period/, false],
  ['2023-05-31', /Get started/, true],
])('says what to do where nothing was treated since %s', (date, expected, isUnused) => {
  expect(look(treatmentsReport, '3months', on(date))).toEqual({
    chart: expect.stringMatching(expected),
    isUnused,
    groups: [],
  });
});
