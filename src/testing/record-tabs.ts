/*
 * Flattens a tab into plain strings, so that a test can compare all it shows with one list.
 */
import { type RecordTab, type RowText } from '@/components/record-list/record-tabs';

/** A tab as texts: its badge, then each heading with its rows and their actions. */
export function readTab<T>({ count, sections }: RecordTab<T>) {
  return [
    count,
    ...sections.flatMap(({ heading, records, row }) => [
      heading,
      ...records.map((record) => {
        const { name, detail, summary, state, mark, before = [], after = [] } = row(record);
        const actions = [...before, ...after].map((action) => action.label([record]));
        const texts = [name, detail, wordsOf(summary), wordsOf(state), mark, actions.join(', ')];
        // Missing parts become empty and drop out, so a row with only a name and a mark reads
        // "name | mark".
        return texts
          .map((text) => String(text ?? '').replaceAll('\n', ' | '))
          .filter(Boolean)
          .join(' | ');
      }),
    ]),
  ];
}

function wordsOf(text: RowText | undefined) {
  // A toned text is reduced to its words; its tone is lost.
  return typeof text === 'object' && 'tone' in text ? text.text : text;
}
