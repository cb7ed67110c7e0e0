import { type FactLine } from '@/components/facts/facts.component';
import { type RecordStanding } from '@/components/record-detail/record-detail.component';
import { formatDate } from '@/core/dates/format';
import { type Now } from '@/core/dates/time';
import { type WayToPage } from '@/actions/record-action';
import { wayTo } from '@/navigation/way-to';
import { type AgrichemicalApplicationV2 } from '@/records/agrichemical-application';
import { withheldPaddocks } from '@/records/land/withholding';
import { type Paddock } from '@/records/paddock';

import { grazePaddock } from './graze-paddock';

const addNote: WayToPage<Paddock> = {
  label: () => 'Add Note',
  opens: ([paddock]) => wayTo('AddPaddockNotePage', { paddock }),
};

export function paddockStanding(
  paddock: Paddock,
  sprays: readonly AgrichemicalApplicationV2[],
  now: Now,
): RecordStanding<Paddock> {
  const clearDate = withheldPaddocks(sprays, now).get(paddock.externalGUID);
  return {
    heading: paddock.name,
    messages: [
      paddock.farmAreaType,
      ...(clearDate ? [`Clear By: ${formatDate(clearDate, 'ddd D MMM YYYY A')}`] : []),
    ],
    actions: [grazePaddock, addNote],
    editedOn: wayTo('AddPaddockPage', { paddock }),
    editCounts: 'EditPaddockSave',
  };
}

export function paddockFacts({ blockArea, paddockCovered }: Paddock): FactLine[] {
  return [{ 'Size (Hectares)': blockArea ?? '', 'Typical Coverage (%)': paddockCovered ?? '' }];
}
