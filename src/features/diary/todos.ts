import { type Now } from '@/core/dates/time';
import { sortedBy } from '@/core/lists/sorted-by';
import { split } from '@/core/lists/split';
import { type WayTo } from '@/navigation/way-to';
import {
  getAnimalIdToEstimatedRtvMap,
  type ReturnDates,
  type VatTreatment,
} from '@/records/herd-treatments/return-to-vat';
import { stageOf } from '@/records/herd-treatments/stages';

import { type LoadedRow, type TodoText } from './diary-kind';

/** Only groups with something to do. */
export interface TodosData {
  readonly today: readonly TodoGroup[];
  readonly upcoming: readonly TodoGroup[];
}

export interface TodoGroup extends TodoText {
  readonly opens: WayTo;
}

export function todosOf(rows: readonly LoadedRow[], now: Now): TodosData {
  const todos = rows.flatMap(({ row, ...loaded }) =>
    (row.todos ?? []).map((rules) => ({ rules, ...loaded })),
  );
  const inOrder = sortedBy(todos, ({ rules }) => [rules.order]);
  const ofVat = rows.flatMap(({ row, records }) => (row.withholds ? (records as VatTreatment[]) : []));
  const dates = getAnimalIdToEstimatedRtvMap(ofVat, now);
  const groups = (when: 'today' | 'upcoming') =>
    inOrder.flatMap(({ rules, records, farm }): TodoGroup[] => {
      const due = rules[when]?.(records, now, dates) ?? [];
      return due.length ? [{ ...rules.describe(due, farm!, now, dates), opens: rules.opens }] : [];
    });
  return { today: groups('today'), upcoming: groups('upcoming') };
}

/** Counts a cow or mob with several records once. */
export function eachAnimalOnce(names: readonly string[], title: (count: number) => string): TodoText {
  const different = new Set(names);
  return { count: different.size, title: title(different.size), subtitle: [...different].join(', ') };
}

/** In the morning, adds "(PM)" to the names of animals that are only due in the afternoon. */
export function withHalfOfDay<T extends VatTreatment>(
  due: readonly T[],
  now: Now,
  dates: ReturnDates,
  namesOf: (treatments: readonly T[]) => string[],
): string[] {
  const [later, byNow] = split(due, (one) => stageOf(one, now, dates) === 'due later today');
  const names = new Set(namesOf(byNow));
  // Of a cow's several spellings, "42" and "042", the last one counts: that of her treatment that is due by now.
  return namesOf([...later, ...byNow]).map((name) => (names.has(name) ? name : `${name} (PM)`));
}
