/*
 * Loads the reasons from session storage and returns only their names, sorted with "Other" at the
 * end.
 */
import { inject, Injectable } from '@angular/core';

import { named } from '@/core/lists/named';
import { feedKeys } from '@/records/feed-keys';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { reasonNames } from './teat-salves';

/** The co-operative's list of reasons for spraying or salving teats. */
@Injectable({ providedIn: 'root' })
export class TeatSalveReasonsService {
  private readonly sessionStorageService = inject(SessionStorageService);

  /**
   * Keeps no copy, so each call reads the storage again and sees a list that was stored in the
   * meantime.
   */
  async loadReasons(): Promise<string[]> {
    return reasonNames(
      named(await this.sessionStorageService.loadValue<{ name: string }[]>(feedKeys.TORV_TEAT_SALVE_REASONS)),
    );
  }
}
