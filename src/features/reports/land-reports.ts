/*
 * Defines the three land reports and the landing page that lists them. Each definition names the
 * record lists it needs and how to turn them into uses, and `report` builds the shared `view` from
 * that. A view filters the uses by period, groups them by product, sorts the groups by amount, and
 * derives bars, total and list from the same groups and uses. An amount of 0 stands for unknown
 * throughout: it gets no bar, stays in the list and triggers the note on what is left out.
 */
import { inGroups } from '@/core/lists/in-groups';
import { compareNaturally } from '@/core/lists/natural-order';
import { sortedBy } from '@/core/lists/sorted-by';
import { joined, type Message } from '@/core/texts/markup';
import { formatAmount, formatUnitLabel } from '@/features/land/product-texts';
import { type RecordListName, type RecordsNamed } from '@/records/record-lists';

import { fedLists, fedUses, spreadLists, spreadUses, type Use } from './land-uses';
import { emptyChart, mostBars, type RangeReport, type ReportChart, type ReportsLanding } from './report';
import { isInPeriod, periodText } from './report-period';
import { whatToEnter } from './unknown-amounts';

export const fertiliserReport = report({
  title: 'FERTILISER',
  lists: spreadLists,
  uses: spreadUses,
  rounded: inTonnes,
  applied: 'Fertiliser',
  noneInPeriod: 'No Fertiliser records found for the selected time period.',
  // `uses` are the ones without an amount. They are matched by id to the applications they were
  // made from, because `whatToEnter` needs the full records to say what is missing.
  leavesOut: (uses, farm) => [
    'Excludes applications where the amount applied cannot be calculated.',
    ...whatToEnter(
      farm.fertiliserApplications.filter(({ externalGUID }) =>
        uses.some((use) => use.externalGUID === externalGUID),
      ),
      farm.fertiliserProducts,
      farm.allPaddocks,
    ),
  ],
});

export const harvestedAndStoredReport = report({
  title: 'HARVESTED & STORED',
  lists: fedLists,
  uses: (farm) => fedUses('Harvested and Stored', 'kgDM', farm),
  done: 'fed',
  applied: 'Feed',
  noneInPeriod:
    'No Feed Records found for harvested & stored products Grown on Farm for the selected time period.',
  // Litres, for example, have no size in dry matter and count as 0.
  leavesOut: () => ['Excludes custom feeds not recorded in kgDM or Bales.'],
});

export const grownAndGrazedReport = report({
  title: 'GROWN & GRAZED',
  lists: fedLists,
  uses: (farm) => fedUses('Grazed', 'Square Metres', farm),
  applied: 'Feed',
  noneInPeriod: 'No feed Grown on Farm and recorded as grazed for the selected time period',
});

export const landReports: ReportsLanding = {
  title: 'LAND',
  screenName: 'Land Reports',
  charts: [fertiliserReport, harvestedAndStoredReport, grownAndGrazedReport],
  pages: [
    { text: 'Fertiliser', page: 'FertiliserReportPage' },
    { text: 'Harvested & Stored', page: 'HarvestedAndStoredReportPage' },
    { text: 'Grown & Grazed', page: 'GrownAndGrazedReportPage' },
    { text: 'Monthly', page: 'MonthlyLandReportPage' },
  ],
};

/**
 * What differs between the reports. `Name` ties the lists that are loaded to those `uses` and
 * `leavesOut` may read, so a list missing from `lists` is a type error.
 */
interface LandReport<Name extends RecordListName> {
  readonly title: string;
  readonly lists: readonly Name[];
  readonly uses: (farm: RecordsNamed<Name>) => Use[];
  /**
   * Applied to sums, not to single uses, so rounding errors don't add up. Without it, sums stay as
   * they are.
   */
  readonly rounded?: (amount: number) => number;
  /** `'fed'` as in "180 kgDM fed since 1 June 2026". */
  readonly done?: string;
  readonly applied: 'Fertiliser' | 'Feed';
  readonly noneInPeriod: string;
  /** Shown when some uses count as 0. */
  readonly leavesOut?: (uses: readonly Use[], farm: RecordsNamed<Name>) => ReportChart['leavesOut'];
}

interface Total {
  readonly amount: number;
  readonly unit: Message;
}

/** How much of each product was used in the period, the largest amount first. */
function report<Name extends RecordListName>(about: LandReport<Name>): RangeReport<Use, Name> {
  const { title, lists, rounded = (amount) => amount, done, applied, noneInPeriod } = about;
  const totalOf = (uses: readonly Use[]): Total => {
    // The rounded amount also goes to the unit's label, so that number and word agree: "1 Tonne",
    // but "0.6 Tonnes".
    const amount = rounded(uses.reduce((sum, { amount }) => sum + amount, 0));
    const units = [...new Set(uses.map(({ unit }) => unit))];
    const labels = units.map((unit) => formatUnitLabel({ unit, amount }));
    return { amount, unit: joined(labels, ' & ') };
  };
  return {
    title,
    lists,
    of: { detailPage: ({ opens }) => opens },
    view: (farm, period, now) => {
      // Kept apart from the filtered `uses`, as the empty chart needs the dates outside the period
      // too.
      const allUses = about.uses(farm);
      // `filter` makes a new array, so sorting it in place leaves `allUses` alone. Grouping
      // afterwards keeps this order within each product.
      const uses = allUses.filter(({ appliedDate }) => isInPeriod(appliedDate, period)).sort(latestFirst);
      // The minus puts the largest amount first. Equal amounts go by name, in capitals so that
      // "ammonia" comes before "Sulphur".
      const products = sortedBy(
        [...inGroups(uses, ({ product }) => product)].map(([name, uses]) => ({
          name,
          uses,
          ...totalOf(uses),
        })),
        ({ name, amount }) => [-amount, name.toUpperCase()],
      );
      const groups = products.map(({ name, uses, amount, unit }) => ({
        key: name,
        heading: name,
        badge: joined([formatAmount(amount), unit], ' '),
        records: uses,
        row: (use: Use) => use.row(),
      }));

      // Already sorted, so the slice takes the largest. Products beyond it, or with 0, still have
      // a group and count in the total.
      const charted = products.filter(({ amount }) => amount).slice(0, mostBars);
      const unknown = uses.filter(({ amount }) => !amount);
      const leavesOut = unknown.length ? about.leavesOut?.(unknown, farm) : undefined;
      // With unknown amounts and a note about them, the chart is kept even without bars. A report
      // that has no `leavesOut` shows its empty text instead, but the groups are returned either
      // way.
      if (!charted.length && !leavesOut) {
        const dates = allUses.map(({ appliedDate }) => appliedDate);
        const getStarted = `Get started with recording ${applied} applications by tapping on the blue "add" button at the bottom of the screen and we'll chart your recordings here.`;
        return { ...emptyChart(dates, now, noneInPeriod, getStarted), groups };
      }
      // Joins the parts to, say, "Total kgDM fed since 1 June 2024"; `before` and `done` are empty
      // for some captions.
      const figure = ({ amount, unit }: Total, before = '') => ({
        figure: formatAmount(amount),
        caption: joined([before, unit, done, periodText(period, 'since')], ' '),
      });
      const bars = charted.map((product) => ({
        of: product.name,
        value: product.amount,
        ...figure(product),
      }));
      // The total is summed from the uses, not from the bars, so it includes products without a
      // bar.
      return { chart: { total: figure(totalOf(uses), 'Total'), bars, leavesOut }, groups };
    },
  };
}

/** Rounded to one decimal, or to more where it would be 0: 4 kg are 0.004 tonnes. */
function inTonnes(tonnes: number): number {
  // 12.345 gives 12.3 at once. For 0.04 the first result is 0, so `||` moves on to 0.04.
  const [one, two, three] = [10, 100, 1000].map((parts) => Math.round(tonnes * parts) / parts);
  // An amount too small for three decimals, such as 0.0002, becomes 0.001, while a true 0 stays 0.
  return one || two || three || (tonnes && 0.001);
}

/**
 * Each `||` goes on to the next key on a tie. Uses without a part of the day count as 0, so those
 * of one date are sorted by place.
 */
function latestFirst(one: Use, other: Use): number {
  return (
    other.appliedDate - one.appliedDate ||
    (other.partOfDay ?? 0) - (one.partOfDay ?? 0) ||
    compareNaturally(one.where, other.where)
  );
}
