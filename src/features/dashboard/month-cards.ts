/*
 * Turns monthly data on animals, environment and milk into cards of one shape: the month and an
 * ordered list of labelled figures, already written as text. The three builders keep no state.
 * Milk figures can pass through `judged`, which adds a check or a cross, or through `compared`,
 * which adds the changes against last season and target. An unavailable ratio, nitrogen amount or
 * comparison shows as `missing`.
 */
import { drawings } from '@/components/icon/drawings';
import { type LinkedWords } from '@/components/linked-words/linked-words.component';
import { type Day } from '@/core/dates/time';
import { withDecimals } from '@/core/texts/amount';
import { joined, markup, type Markup, type Message, pictured } from '@/core/texts/markup';
import { type WayTo, wayTo } from '@/navigation/way-to';

import { type MeasureSummary, missing, type MpqMonthSummary } from './milk-figures';
import { type PlxMonthDetail } from './plx-display-info';

/** One month of a pillar. */
export interface MonthCard {
  /** The start of the month. */
  readonly timestamp: Day;
  readonly figures: readonly MonthFigure[];
  /** What is missing, if some figures can't be calculated. */
  readonly note?: LinkedWords;
}

export interface MonthFigure {
  readonly value: Message;
  readonly label: string;
  readonly detail?: Message;
  /** The report behind the figure. */
  readonly opens?: WayTo;
}

/**
 * The counts are required and written as they are, so 0 shows as "0" and not as missing.
 */
export interface PlxAnimalsMonth {
  readonly timestamp: Day;
  readonly animalsWithMastitis: number;
  readonly animalsWithLameness: number;
  readonly daysOutOfVat: number;
}

/** The screens call the milk's fat to protein ratio "Protein / Fat Ratio". */
export function animalsMonthCard(month: PlxAnimalsMonth, proteinFatRatio = missing): MonthCard {
  const { timestamp, animalsWithMastitis, animalsWithLameness, daysOutOfVat } = month;
  // Both disease figures open the same page; `diseaseType` tells it which one to report on.
  const diseaseReport = (diseaseType: 'Mastitis' | 'Lameness') =>
    wayTo('DiseaseTypeReportPage', { monthTimestamp: timestamp, diseaseType });
  return {
    timestamp,
    figures: [
      {
        value: `${animalsWithMastitis}`,
        label: 'Animals With Mastitis',
        opens: diseaseReport('Mastitis'),
      },
      {
        value: `${daysOutOfVat}`,
        label: 'Est. Days Out of Vat',
        opens: wayTo('DaysOutOfVatReportPage', { monthTimestamp: timestamp }),
      },
      {
        value: `${animalsWithLameness}`,
        label: 'Animals With Lameness',
        opens: diseaseReport('Lameness'),
      },
      { value: proteinFatRatio, label: 'Protein / Fat Ratio' },
    ],
  };
}

export interface PlxEnvironmentMonth {
  readonly timestamp: Day;
  readonly canCalculateNitrogen: boolean;
  readonly estimatedKgN?: number;
  /** For the season to date. */
  readonly estimatedKgNSTD?: number;
  readonly note?: LinkedWords;
}

export function environmentMonthCard(month: PlxEnvironmentMonth): MonthCard {
  const { timestamp, canCalculateNitrogen, estimatedKgN = 0, estimatedKgNSTD = 0, note } = month;
  // The flag decides for both amounts. If it is false, even an amount that is there gives way to
  // `missing`; if it is true, an absent amount counts as 0.
  const kilos = (amount: number) => (canCalculateNitrogen ? withDecimals(amount, 0) : missing);
  return {
    timestamp,
    figures: [
      { value: kilos(estimatedKgN), label: 'Est. kg N (Fert)' },
      { value: kilos(estimatedKgNSTD), label: 'Est. kg N STD' },
    ],
    note,
  };
}

/**
 * The two arguments aren't checked against each other: the caller must pass the same month in
 * both, as the card takes its timestamp from the first.
 */
export function milkMonthCard(
  { timestamp, monthData, seasonToDate }: MpqMonthSummary,
  quality: PlxMonthDetail,
): MonthCard {
  // The picture gets no words, as the label says it all. The figure is only added when achieved,
  // so a card has six figures or seven.
  const excellence = { value: pictured(thumbsUp, '', 'secondary'), label: 'Excellence Achieved' };
  return {
    timestamp,
    figures: [
      { value: judged(quality.scc, quality.sccAchieved), label: 'SCC Avg' },
      { value: monthData.valueString, label: 'KgMS', detail: compared(monthData, 'Month') },
      { value: judged(quality.fei, quality.feiAchieved), label: 'FEI Avg' },
      { value: seasonToDate.valueString, label: 'KgMS STD', detail: compared(seasonToDate, 'Season') },
      {
        value: judged(quality.numberOfGrades, quality.gradesAchieved, 'danger'),
        label: quality.numberOfGradesLabel,
      },
      { value: `${quality.numberOfDaysSupply}`, label: 'Days Supply' },
      ...(quality.excellenceAchieved ? [excellence] : []),
    ],
  };
}

const thumbsUp = 'M7 11v9H3v-9zM7 12l4-8c2 0 3 1 2 3l-1 3h7l-2 9-2 1H7';

/**
 * `missed` is the style of the cross; only the number of grades uses 'danger'.
 */
function judged(value: string, isAchieved?: boolean, missed: 'primary' | 'danger' = 'primary'): Message {
  // Undefined means that there is no verdict, which must not look like a failure: only a real
  // `false` gets the cross.
  if (typeof isAchieved !== 'boolean') return value;
  const mark = isAchieved
    ? pictured(drawings.check, 'achieved', 'secondary')
    : pictured(drawings.close, 'not achieved', missed);
  return markup`${value} ${mark}`;
}

/** With an arrow up or down. */
function compared({ againstLastSeason, againstTarget }: MeasureSummary, span: string): Message {
  // A change of -3.6 and a target difference of 5 give "4% Month" with an arrow down, then "5%
  // Target" with an arrow up on the next line.
  return joined(
    [markup`${changeBy(againstLastSeason)} ${span}`, markup`${changeBy(againstTarget)} Target`],
    '\n',
  );
}

function changeBy(percent: number | undefined): Markup {
  // Tested against undefined, since 0 is a real result: no change.
  if (percent === undefined) return markup`${missing}`;
  const size = `${withDecimals(Math.abs(percent), 0)}%`;
  // Only an exact 0 goes without an arrow. The test comes before rounding, so 0.3 is "0%" with an
  // arrow up.
  if (!percent) return markup`${size}`;
  return markup`${percent > 0 ? pictured(drawings.up, 'up') : pictured(drawings.down, 'down')} ${size}`;
}
