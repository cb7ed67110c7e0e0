import { type RecordDetail } from '@/components/record-detail/record-detail.component';
import { type FormDefinition } from '@/components/record-form/form-definition';
import { formatDate } from '@/core/dates/format';
import { removal } from '@/actions/removal';
import { wayTo } from '@/navigation/way-to';
import { getPaddockName } from '@/records/land/paddocks';
import { type Paddock } from '@/records/paddock';
import { PaddockNote, PaddockReference } from '@/records/paddock-note';
import { type RecordsNamed } from '@/records/record-lists';

import { paddockNotes } from './screens';

const remove = removal<PaddockNote>({ of: paddockNotes, ifRefused: 'drop' });

export const noteForm = {
  of: paddockNotes,
  create: (farmId) => new PaddockNote(farmId),
  fieldNames: ['paddock', 'date', 'notes'],
  defaults: ({ today }) => ({ date: today }),
  // Stay on the paddock's page, whose history shows the new note.
  leadsTo: () => undefined,
  removal: {
    ...remove,
    change(note) {
      note.active = false;
      note.paddock.active = false;
    },
  },
} satisfies FormDefinition<PaddockNote>;

/** For the paddock's farm, even if another farm is chosen meanwhile. */
export function noteOn({ farm, externalGUID }: Paddock): PaddockNote {
  const note = new PaddockNote(farm.idFarmLogical);
  note.paddock = new PaddockReference(externalGUID);
  return note;
}

export function notePage(note: PaddockNote, farm?: RecordsNamed<'allPaddocks'>): RecordDetail<PaddockNote> {
  return {
    standing: {
      heading: getPaddockName(note.paddock, farm?.allPaddocks ?? []),
      editedOn: wayTo('AddPaddockNotePage', { note }),
    },
    facts: [{ Date: formatDate(note.date, 'ddd DD MMMM YYYY') }, { Notes: note.notes }],
  };
}
