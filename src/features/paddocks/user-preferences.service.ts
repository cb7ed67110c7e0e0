/*
 * Stores how a user wants paddocks sorted, under a key that holds the user's ID, so users never
 * share a setting. Loading and saving both ask for the session first to build that key. Without a
 * session, loading gives the order by name, and saving does nothing beyond a warning.
 */
import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { type PaddockSortPreferences } from './paddock-order';

const byName: PaddockSortPreferences = { sortType: 'paddock-name', ascending: true };

/** Settings of each user of this phone. */
@Injectable({ providedIn: 'root' })
export class UserPreferencesService {
  private readonly eventService = inject(EventService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly userSessionService = inject(UserSessionService);

  async loadPaddockSortPreferences(): Promise<PaddockSortPreferences> {
    const key = await this.loadKey('loadPaddockSortPreferences');
    // The order by name also serves a user who has saved nothing yet.
    return key ? this.sessionStorageService.loadValue(key, byName) : byName;
  }

  async setPaddockSortPreferences(preferences: PaddockSortPreferences): Promise<void> {
    const key = await this.loadKey('setPaddockSortPreferences');
    if (!key) return;
    await this.sessionStorageService.saveValue(key, preferences);
    // Published only after the save has finished, so a listener that loads again gets the new
    // order.
    this.eventService.publish('paddockSortPreferences:updated');
  }

  private async loadKey(operation: string): Promise<string | undefined> {
    const session = await this.userSessionService.loadSession();
    if (session) return `userData:paddockSortPreferences:${session.userID}`;
    console.warn(`UserPreferencesService.${operation} called but user not logged in.`);
    return undefined;
  }
}
