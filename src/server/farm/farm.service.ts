import { Injectable } from '@angular/core';

import { type FarmSummary } from '@/records/farm-summary';
import { type FeedRecord } from '@/records/feed-object-base';
import { type FeedObjectDefinition } from '@/records/feed-object-definition';

import { type RecordLoaders } from './record-lists';
import { type RecordGroups, type RecordSavers } from './record-savers';

const notBuilt = (): never => {
  throw new Error('not built yet');
};

/** The farm that the app works on, and the way in and out for its records. */
@Injectable({ providedIn: 'root' })
export class FarmService extends (class {} as new () => Omit<RecordLoaders, 'loadPaddocks'> & RecordSavers) {
  loadFarmSummaries: () => Promise<FarmSummary[] | null> = notBuilt;
  loadCurrentFarmSummary: (force?: boolean) => Promise<FarmSummary | undefined> = notBuilt;
  updateCurrentFarm: () => Promise<void> = notBuilt;
  saveCurrentFarmSummary: (farm: FarmSummary) => Promise<FarmSummary | undefined> = notBuilt;
  selectFarmById: (farmId: number) => Promise<void> = notBuilt;
  saveSelectedFarmId: (farmId: number | null) => Promise<void> = notBuilt;
  loadCurrentFarmDisplayName: () => Promise<string> = notBuilt;
  formatFarm: (farm: FarmSummary | null | undefined) => string = notBuilt;

  loadFeedObjectDetails: <T extends FeedRecord>(
    definition: FeedObjectDefinition,
    includeInactive?: boolean,
    includeWithoutGUID?: boolean,
  ) => Promise<T[]> = notBuilt;
  loadPaddocks: (includeInactive?: boolean) => Promise<FeedRecord[]> = notBuilt;
  loadPaddockNotes: (paddockGUID: string) => Promise<FeedRecord[]> = notBuilt;

  /** The road of every typed saver: stored and queued first, then sent. */
  saveAndSubmitFeedObjectByDefinition: <T extends FeedRecord>(
    definition: FeedObjectDefinition,
    record: T,
  ) => Promise<T | null> = notBuilt;
  /** Sent first, stored afterwards; answers what is stored now. When the server refuses, nothing is stored. */
  saveAndSubmitBatch: <T extends FeedRecord>(records: T[], definition: FeedObjectDefinition) => Promise<T[]> =
    notBuilt;
  saveAndSubmitTreatmentBatch: <T extends FeedRecord>(records: T[]) => Promise<T[]> = notBuilt;
  submitAndSaveFepAction: <T extends FeedRecord>(action: T) => Promise<T> = notBuilt;
  saveAndSubmit: (request: RecordGroups) => Promise<void> = notBuilt;

  /** Sends what waits. Fails with an `AppError` when the server refused a request or couldn't be reached. */
  submitQueuedRecords: () => Promise<void> = notBuilt;
  hasQueuedChanges: () => Promise<boolean> = notBuilt;
  /** After a download: shows again what waits to be sent. */
  restoreQueuedRecords: () => Promise<void> = notBuilt;
}
