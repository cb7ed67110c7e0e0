/*
 * Defines a dated note that points to its paddock by GUID, and the names under which such notes
 * are stored and sent.
 */
import { type Day } from '@/core/dates/time';

import { FarmRecord, FeedObjectBase } from './feed-object-base';
import { day } from './normalise';
import { recordKind } from './record-kind';

export class PaddockReference extends FeedObjectBase {
  active = true;
  paddockExternalGUID: string;

  constructor(paddockExternalGUID: string) {
    super();
    this.paddockExternalGUID = paddockExternalGUID;
  }
}

export class PaddockNote extends FarmRecord {
  // The form that records the note fills these in.
  declare paddock: PaddockReference;
  declare date: Day;
  declare notes: string;
}

/**
 * No `getFarmId` is given, so `recordKind` adds fallbacks for `active` and `farm` to these three.
 */
export const paddockNoteKind = recordKind<PaddockNote>({
  modelName: 'QLApiPaddockNote',
  channel: 'TORV_PADDOCK_NOTES',
  methodName: 'upsertPaddockNote',
  apiProperty: 'paddockNotes',
  fallbacks: { paddock: {}, date: day, notes: '' },
});
