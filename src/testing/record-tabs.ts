import { type RecordTab } from '@/components/record-list/record-tabs';

/** A tab as one reads it: its badge, then each heading with its rows and what can be done behind them. */
export function readTab<T>({ count, sections }: RecordTab<T>) {
  return [
    count,
    ...sections.flatMap(({ heading, records, row }) => [
      heading,
      ...records.map((record) => {
        const { name, detail, summary, state, mark, before = [], after = [] } = row(record);
        const stateText = typeof state === 'string' ? state : state?.text;
        const actions = [...before, ...after].map((action) => action.label([record]));
        return [name, detail, summary, stateText, mark, actions.join(', ')].filter(Boolean).join(' | ');
      }),
    ]),
  ];
}
