import { inject, Injectable } from '@angular/core';

import { feedKeys } from '@/records/feed-keys';
import { SessionStorageService } from '@/server/storage/session-storage.service';

export interface FarmUser {
  preferredName?: string;
  firstName?: string;
}

export type FarmUsers = Record<string, FarmUser>;

/** The users of the user's farms, whose names are shown with what they have recorded. */
@Injectable({ providedIn: 'root' })
export class FarmUsersService {
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadUsers(): Promise<FarmUsers | []> {
    const stored = await this.sessionStorageService.loadValue<{ farmUsers?: FarmUsers }>(
      feedKeys.FARMS_USERS,
    );
    return stored?.farmUsers ?? [];
  }

  getUserDisplayName(userID: number | string, users: FarmUsers | []): string {
    const user = (users as FarmUsers)[userID];
    return user?.preferredName || user?.firstName || '';
  }
}
