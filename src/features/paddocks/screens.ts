/*
 * Ties paddocks and paddock notes to the list each is kept in and to the page that shows one
 * record, handed over whole.
 */
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';
import { type Paddock } from '@/records/paddock';
import { type PaddockNote } from '@/records/paddock-note';

export const paddocks: RecordScreens<Paddock> = {
  listName: 'paddocks',
  detailPage: (paddock) => wayTo('PaddockDetailPage', { paddock }),
};

export const paddockNotes: RecordScreens<PaddockNote> = {
  listName: 'allPaddockNotes',
  detailPage: (note) => wayTo('PaddockNoteDetailPage', { note }),
};
