/*
 * Gives paddocks and paddock notes the kind they are known by and the detail page on which one
 * record is shown.
 */
import { type Subject } from '@/actions/subject';
import { wayTo } from '@/navigation/way-to';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';

export const paddocks: Subject<Paddock> = {
  kind: 'paddocks',
  shownOn: (paddock) => wayTo('PaddockDetailPage', { paddock }),
};

export const paddockNotes: Subject<PaddockNote> = {
  kind: 'allPaddockNotes',
  shownOn: (note) => wayTo('PaddockNoteDetailPage', { note }),
};
