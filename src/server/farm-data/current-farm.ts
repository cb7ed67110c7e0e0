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

  /** Still being loaded, perhaps: what comes later takes the place of the load too. */
  private currentFarm?: Promise<FarmSummary | undefined>;

  constructor() {
    // Until the next sign-on there is none, although the session ends a little later.
    for (const topic of Object.values(signOutTopics)) {
      this.eventService.subscribe(topic, () => this.use(undefined), 'FarmService');
    }
  }

  loadFarmSummaries(): Promise<FarmSummary[] | null> {
    return this.sessionStorageService.loadValue<FarmSummary[]>(this.keyService.getFarmSummariesKey());
  }

  /** Undefined while nobody is signed in. With `force`, as after a sign-on, storage is read again. */
  loadCurrentFarmSummary(force = false): Promise<FarmSummary | undefined> {
    if (force) this.currentFarm = undefined;
    return (this.currentFarm ??= this.find());
  }

  /** After a download: takes over what has changed, or another farm when this one has gone. */
  async updateCurrentFarm(): Promise<void> {
    const farms = (await this.loadFarmSummaries()) ?? [];
    const current = await this.currentFarm;
    if (!current) return;
    const listed = farms.find(({ id }) => id === current.id);
    const farm = listed ?? firstOf(farms);
    this.use(farm);
    if (listed) return;
    await this.saveSelectedFarmId(null);
    if (farm) this.eventService.publishFarmSelected('FarmService', farm);
  }

  /** Makes a farm the current one; who calls this tells the others once it has completed. */
  async saveCurrentFarmSummary(farm: FarmSummary): Promise<FarmSummary | undefined> {
    this.use(farm);
    await this.updateCurrentFarm();
    const current = await this.currentFarm;
    await this.saveSelectedFarmId(current?.id ?? null);
    return current;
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

  /** Where there is none yet, the next who asks looks again. */
  private async find(): Promise<FarmSummary | undefined> {
    let farm: FarmSummary | undefined;
    try {
      return (farm = await this.load());
    } finally {
      if (!farm) this.currentFarm = undefined;
    }
  }

  private async load(): Promise<FarmSummary | undefined> {
    const session = await this.userSessionService.loadSession();
    if (!session) {
      console.log('FarmService.loadCurrentFarmSummary called but user not logged in.  This is normal.');
      return undefined;
    }
    const [farms, selected] = await Promise.all([
      this.loadFarmSummaries(),
      this.sessionStorageService.loadValue<number>(this.selectedFarmKey(session)),
    ]);
    return farms?.find(({ id }) => id === selected) ?? firstOf(farms ?? []);
  }

  private use(farm: FarmSummary | undefined) {
    this.currentFarm = Promise.resolve(farm);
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
