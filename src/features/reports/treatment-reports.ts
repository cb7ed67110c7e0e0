/*
 * Defines the animal reports and the landing page that presents them. `report` supplies what they
 * share: it keeps the treatments that began in the period, answers with a text if there are none,
 * and otherwise hands them to `groups` and then, with the result, to `chart`. Diseases and
 * treatments draw their largest groups as bars, while animals get a bar for each month.
 */
import { type RecordGroup } from '@/components/record-list/record-groups.component';
import { formatDate } from '@/core/dates/format';
import { monthsUpTo } from '@/core/dates/ranges';
import { monthOf, type Now } from '@/core/dates/time';
import { inGroups } from '@/core/lists/in-groups';
import { sortedBy } from '@/core/lists/sorted-by';
import { withDecimals, wordFor } from '@/core/texts/amount';
import { cowOrder, getFormattedShortCowId } from '@/features/treatments/cow';
import { drugText, getFormattedDiseaseName } from '@/features/treatments/texts';
import { treatments } from '@/features/treatments/treatments';
import { type AnimalTreatment } from '@/records/animal-treatment';

import { affectedCow, cowOf, givenText, largestFirst, newestFirst, quartersText } from './animal-groups';
import {
  emptyChart,
  type Figure,
  mostBars,
  type RangeReport,
  type ReportChart,
  type ReportsLanding,
} from './report';
import { isInPeriod, periodText, type ReportPeriod } from './report-period';

type Treatment = AnimalTreatment;
type AnimalReport = RangeReport<Treatment, 'animalTreatments'>;

/**
 * `report` and `cows` can be called above their definitions because function declarations are
 * hoisted. The texts further down are constants, which works only because they are read when
 * `view` runs, after the module has loaded.
 */
export const diseasesReport = report({
  title: 'DISEASES',
  screenName: 'AnimalReports_Diseases',
  countedAs: 'Diseases',
  groups: (cases) =>
    largestFirst(cases, getFormattedDiseaseName, (cow) => ({ ...affectedCow(cow), ...givenText(cow) })),
  // `largest` doesn't sort, so the order that `groups` returns decides which diseases get a bar.
  chart: (cases, groups, period) => largest(cases, groups, 'Case', period),
});

export const treatmentsReport = report({
  title: 'TREATMENTS',
  screenName: 'AnimalReports_Treatments',
  countedAs: 'Treatments',
  // Grouped by drug, so the rows have to name the cow and the disease.
  groups: (given) =>
    largestFirst(given, drugText, (cow) => ({
      name: getFormattedShortCowId(cow),
      detail: getFormattedDiseaseName(cow),
      ...givenText(cow),
    })),
  chart: (given, groups, period) => largest(given, groups, 'Treatment', period),
});

export const animalsReport = report({
  title: 'ANIMALS',
  screenName: 'AnimalReports_Animals',
  countedAs: 'Animals',
  groups: cows,
  // The bars stand for months and not for cows, so the groups go unused here.
  chart: (started, _, period, now) => startedByMonth(started, period, now),
});

/**
 * The charts are swiped in this order. `pages` is a separate list with an order of its own and an
 * entry more, so the two can't be matched by index.
 */
export const animalReports: ReportsLanding = {
  title: 'ANIMALS',
  screenName: 'Animal Reports',
  charts: [diseasesReport, animalsReport, treatmentsReport],
  pages: [
    { text: 'Animals', page: 'AnimalsReportPage' },
    { text: 'Diseases', page: 'DiseasesReportPage' },
    { text: 'Treatments', page: 'TreatmentsReportPage' },
    { text: 'Monthly', page: 'MonthlyAnimalsReportPage' },
  ],
};

const noneInPeriod = 'No Animal Treatments found for the selected time period.';
const noTreatments =
  'No Animal Treatments found. Get started by tapping the big blue button at the bottom of the screen.';

type Groups = readonly RecordGroup<Treatment>[];

interface TreatmentReport extends Pick<AnimalReport, 'title' | 'screenName' | 'countedAs'> {
  groups(started: readonly Treatment[]): Groups;
  chart(started: readonly Treatment[], groups: Groups, period: ReportPeriod, now: Now): ReportChart;
}

/** For treatments that began in the period. */
function report({ groups, chart, ...named }: TreatmentReport): AnimalReport {
  return {
    ...named,
    of: treatments,
    lists: ['animalTreatments'],
    view: ({ animalTreatments }, period, now) => {
      const started = animalTreatments.filter((treatment) =>
        isInPeriod(treatment.treatmentStartDate, period),
      );
      // The dates of all treatments are passed, not just those in the period, to find out whether
      // another range has something to show. Returning here also means that `groups` and `chart`
      // get at least one treatment.
      if (!started.length) {
        const dates = animalTreatments.map(({ treatmentStartDate }) => treatmentStartDate);
        return { ...emptyChart(dates, now, noneInPeriod, noTreatments), groups: [] };
      }
      // Chart and list are made from the same groups, so bars and headings agree.
      const grouped = groups(started);
      return { chart: chart(started, grouped, period, now), groups: grouped };
    },
  };
}

function cows(treatments: readonly Treatment[]): Groups {
  // Sorting comes before grouping so that the first record of each cow is her latest. Both the
  // order of the cows and the heading rely on that: with "42" on 1 May and "042" on 3 May, the
  // heading is "042".
  const cows = [...inGroups(newestFirst(treatments), cowOf)];
  return sortedBy(cows, ([, [latest]]) => cowOrder(latest)).map(([key, hers]) => ({
    key,
    heading: getFormattedShortCowId(hers[0]),
    // "Treatments 3": with the number first, it would read like part of the cow's number.
    badge: `Treatments ${hers.length}`,
    records: hers,
    row: (treatment) => ({
      name: getFormattedDiseaseName(treatment),
      detail: quartersText(treatment),
      ...givenText(treatment),
    }),
  }));
}

/**
 * The total counts all treatments given, not only those with a bar: 11 cases in eight groups show
 * 11, though the five bars add up to 8.
 */
function largest(
  treatments: readonly Treatment[],
  groups: Groups,
  one: 'Case' | 'Treatment',
  period: ReportPeriod,
): ReportChart {
  const when = periodText(period);
  return {
    total: captioned(treatments.length, `Total ${one}`, when),
    bars: groups
      .slice(0, mostBars)
      .map(({ key, records: { length } }) => ({ of: key, value: length, ...captioned(length, one, when) })),
  };
}

/** Treatments that are planned for later than this month aren't counted. */
function startedByMonth(treatments: readonly Treatment[], period: ReportPeriod, now: Now): ReportChart {
  // Keyed by the start of the month, the same value that `monthsUpTo` has to yield for the lookup
  // below to match.
  const started = inGroups(treatments, ({ treatmentStartDate }) => monthOf(treatmentStartDate));
  // The end is exclusive and is itself the start of a month, so one is subtracted to stay in the
  // month before: an end of 1 June 2024 makes May the last bar. Without an end the bars run up to
  // the current month.
  const bars = monthsUpTo(period.start, period.end ? period.end - 1 : now.time).map((month) => {
    // A month without treatments is missing from the map and counts as 0, so that it keeps its
    // bar.
    const value = started.get(month)?.length ?? 0;
    const when = `Started in ${formatDate(month, 'MMMM YYYY')}`;
    return { of: month, value, ...captioned(value, 'Treatment', when) };
  });
  // Summed from the bars and not taken from `treatments.length`, which may include later months,
  // so the large figure matches what is drawn.
  const total = bars.reduce((sum, { value }) => sum + value, 0);
  return { total: captioned(total, 'Total Treatment', periodText(period)), bars, isByMonth: true };
}

/**
 * A count of 2 with "Case" and "Since 1 March 2024" gives the figure "2" and the caption "Cases
 * Since 1 March 2024"; a count of 1 keeps "Case".
 */
function captioned(count: number, one: string, when: string): Figure {
  return { figure: withDecimals(count, 0), caption: `${wordFor(count, one)} ${when}` };
}
