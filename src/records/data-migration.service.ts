import { inject, Injectable } from '@angular/core';

import { FeedDefinitionService } from './feed-definition.service';
import { type FeedRecord } from './feed-object-base';

/** Brings records that an earlier version of the app or the server wrote up to today's shape. */
@Injectable({ providedIn: 'root' })
export class DataMigrationService {
  private readonly feedDefinitionService = inject(FeedDefinitionService);

  /** Changes the record itself, and gives it back. */
  migrateObject<T extends FeedRecord>(_record: T, _tag: string): T {
    void this.feedDefinitionService;
    throw new Error('not built yet');
  }
}
