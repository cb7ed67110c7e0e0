import { inject, Injectable } from '@angular/core';

import { KeyService } from '@/records/key.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

export interface FarmUser {
  preferredName?: string;
  firstName?: string;
}

export type FarmUsers = Record<string, FarmUser>;

/** The people who may work on the user's farms, for saying who did something. */
@Injectable({ providedIn: 'root' })
export class FarmUsersService {
  private readonly keyService = inject(KeyService);
  private readonly sessionStorageService = inject(SessionStorageService);

  async loadUsers(): Promise<FarmUsers | []> {
    const stored = await this.sessionStorageService.loadValue<{ farmUsers?: FarmUsers }>(
      this.keyService.getFarmUsersKey(),
    );
    return stored?.farmUsers ?? [];
  }

  getUserDisplayName(userID: number | string, users: FarmUsers | []): string {
    const user = (users as FarmUsers)[userID];
    return user?.preferredName || user?.firstName || '';
  }
}
