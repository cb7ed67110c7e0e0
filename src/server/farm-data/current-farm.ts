import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { signOutTopics } from '@/core/events/topics';
import { type FarmSummary } from '@/records/farm-summary';
import { KeyService } from '@/records/key.service';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

/** Which of the user's farms the app works on. */
@Injectable()
export class CurrentFarm {
  protected readonly eventService = inject(EventService);
  protected readonly keyService = inject(KeyService);
  protected readonly sessionStorageService = inject(SessionStorageService);
  protected readonly userSessionService = inject(UserSessionService);

  private currentFarm?: FarmSummary;
  /** Whoever asks before the farm is known waits for the same load. */
  private firstLoad?: Promise<FarmSummary | undefined>;
  /** The session ends a little later than the user's farm. */
  private signedOut = false;
  /** Counts the changes of the current farm, so that a slow load doesn't undo a later one. */
  private changes = 0;

  constructor() {
    for (const topic of Object.values(signOutTopics)) {
      this.eventService.subscribe(topic, () => this.forget(), 'FarmService');
    }
  }

  loadFarmSummaries(): Promise<FarmSummary[] | null> {
    return this.sessionStorageService.loadValue<FarmSummary[]>(this.keyService.getFarmSummariesKey());
  }

  /** Undefined while nobody is signed in. With `force`, as after a sign-on, storage is read again. */
  async loadCurrentFarmSummary(force = false): Promise<FarmSummary | undefined> {
    if (force) return this.load();
    if (this.currentFarm || this.signedOut) return this.currentFarm;
    this.firstLoad ??= this.load().finally(() => (this.firstLoad = undefined));
    return this.firstLoad;
  }

  /** After a download: takes over what has changed, or another farm when this one has gone. */
  async updateCurrentFarm(): Promise<void> {
    const farms = (await this.loadFarmSummaries()) ?? [];
    if (!this.currentFarm) return;
    const listed = farms.find(({ id }) => id === this.currentFarm?.id);
    this.use(listed ?? firstOf(farms));
    if (listed) return;
    await this.saveSelectedFarmId(null);
    if (this.currentFarm) this.eventService.publishFarmSelected('FarmService', this.currentFarm);
  }

  /** Makes a farm the current one; who calls this tells the others once it has completed. */
  async saveCurrentFarmSummary(farm: FarmSummary): Promise<FarmSummary | undefined> {
    await this.loadCurrentFarmSummary();
    this.use(farm);
    await this.updateCurrentFarm();
    await this.saveSelectedFarmId(this.currentFarm?.id ?? null);
    return this.currentFarm;
  }

  async selectFarmById(farmId: number): Promise<void> {
    const farm = (await this.loadFarmSummaries())?.find(({ id }) => id === farmId);
    if (!farm) {
      console.warn(`FarmService.selectFarmById: farmId: ${farmId} not found.  Ignoring`);
      return;
    }
    await this.saveCurrentFarmSummary(farm);
    this.eventService.publishFarmSelected('FarmService', farm);
  }

  /** The user's choice outlives a sign-out. */
  async saveSelectedFarmId(farmId: number | null): Promise<void> {
    const session = await this.userSessionService.loadSession();
    if (session) await this.sessionStorageService.rememberValue(this.selectedFarmKey(session), farmId);
    else console.log('FarmService.saveSelectedFarmId called but user not logged in.');
  }

  async loadCurrentFarmDisplayName(): Promise<string> {
    const farm = await this.loadCurrentFarmSummary();
    return farm ? `${farm.id} ${nameOf(farm)}` : '';
  }

  formatFarm(farm: FarmSummary | null | undefined): string {
    return farm ? [farm.id, nameOf(farm)].filter(Boolean).join(' ') : '';
  }

  private async load(): Promise<FarmSummary | undefined> {
    const changes = ++this.changes;
    this.signedOut = false;
    const session = await this.userSessionService.loadSession();
    if (!session) {
      console.log('FarmService.loadCurrentFarmSummary called but user not logged in.  This is normal.');
      return undefined;
    }
    const [farms, selected] = await Promise.all([
      this.loadFarmSummaries(),
      this.sessionStorageService.loadValue<number>(this.selectedFarmKey(session)),
    ]);
    const farm = farms?.find(({ id }) => id === selected) ?? firstOf(farms ?? []);
    if (changes === this.changes) this.use(farm);
    return farm;
  }

  private forget() {
    this.use(undefined);
    this.signedOut = true;
  }

  private use(farm: FarmSummary | undefined) {
    this.changes++;
    this.currentFarm = farm;
  }

  private selectedFarmKey({ userID }: UserSession): string {
    return this.keyService.getUserDataKey(userID, 'selectedFarmId');
  }
}

function firstOf(farms: readonly FarmSummary[]): FarmSummary | undefined {
  return [...farms].sort((one, other) => one.id - other.id)[0];
}

function nameOf({ userFarmName, globalFarmName }: FarmSummary): string {
  return userFarmName || globalFarmName || '';
}
