import {
  ready,
  type RecordRow,
  type RecordSection,
  withheld,
  withoutHeading,
} from '@/components/record-list/record-tabs';
import { type PaddockSummary } from '@/features/land/paddock-summaries';
import { type Paddock } from '@/records/paddock';

import { grazePaddock } from './graze-paddock';
import { getSortedPaddockSummaries, type PaddockSortPreferences } from './paddock-order';
import { removePaddock } from './remove-paddock';

export function paddockSection(
  summaries: readonly PaddockSummary[],
  order: PaddockSortPreferences,
): RecordSection<Paddock> {
  const shown = getSortedPaddockSummaries(summaries, order).filter(({ paddock }) => paddock.active);
  const rows = new Map(shown.map((summary) => [summary.paddock, summary]));
  return withoutHeading([...rows.keys()], (paddock) => paddockRow(rows.get(paddock)!));
}

function paddockRow(summary: PaddockSummary): RecordRow<Paddock> {
  const { paddock, currentlyGrazing, currentlyWithholding, grazingText, spreadText } = summary;
  return {
    name: paddock.name,
    detail: paddock.blockArea ? `${paddock.blockArea} Ha` : undefined,
    summary: currentlyGrazing ? ready(grazingText) : grazingText,
    state: currentlyWithholding ? withheld('WITHHOLDING') : spreadText,
    before: [removePaddock],
    after: [grazePaddock],
  };
}
