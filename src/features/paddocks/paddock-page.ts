import { type Milestone } from '@/components/milestones/milestones.component';
import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { type Now } from '@/core/dates/time';
import { type WayToPage } from '@/actions/record-action';
import { wayTo } from '@/navigation/way-to';
import { clearByText, withheldPaddocks } from '@/records/land/withholding';
import { type Paddock } from '@/records/paddock';

import { grazePaddock } from './graze-paddock';
import { type LandRecords, paddockHistory } from './paddock-history';

const addNote: WayToPage<Paddock> = {
  label: () => 'Add Note',
  opens: ([paddock]) => wayTo('AddPaddockNotePage', { paddock }),
};

interface PaddockPage extends RecordDetail<Paddock> {
  readonly history: readonly Milestone[];
}

export function paddockPage(paddock: Paddock, land: LandRecords | undefined, now: Now): PaddockPage {
  const { blockArea, externalGUID, farmAreaType, name, paddockCovered } = paddock;
  const clearDate =
    land && withheldPaddocks(land.agrichemicalApplicationsV2, land.allPaddocks, now).get(externalGUID);
  return {
    standing: {
      heading: name,
      messages: [farmAreaType, ...(clearDate ? [clearByText(clearDate)] : [])],
      actions: [grazePaddock, addNote],
      editedOn: wayTo('AddPaddockPage', { paddock }),
      editCounts: 'EditPaddockSave',
    },
    facts: [{ 'Size (Hectares)': blockArea ?? '', 'Typical Coverage (%)': paddockCovered ?? '' }],
    history: land ? paddockHistory(paddock, land) : [],
  };
}
