import { inject, Injectable } from '@angular/core';

import { messages } from '@/core/configuration/messages';
import { AppError } from '@/core/errors/app-error';
import { EventService } from '@/core/events/event.service';
import { type FarmSummary } from '@/records/farm-summary';
import { type UserSession, UserSessionService } from '@/server/session/user-session.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';

import { loadFarmList } from './farm-list';

/** There is no farm from the sign-out to the next sign-on, though the session ends a little later. */
const signedOut = Promise.resolve(undefined);

/** The farm that the app shows. */
@Injectable()
export class CurrentFarm {
  protected readonly eventService = inject(EventService);
  protected readonly sessionStorageService = inject(SessionStorageService);
  protected readonly userSessionService = inject(UserSessionService);

  /** May still be loading. A farm that is chosen meanwhile replaces the promise, so the load has no effect. */
  private currentFarm?: Promise<FarmSummary | undefined>;
  /** The farm that the user has chosen or begun with, which the server may not list at the moment. */
  private chosenId?: number | null;

  constructor() {
    for (const topic of ['user:logout-initiated', 'user:logout-immediate'] as const) {
      this.eventService.subscribe(topic, () => (this.currentFarm = signedOut));
    }
  }

  loadFarmSummaries(): Promise<FarmSummary[] | null> {
    return loadFarmList(this.sessionStorageService);
  }

  /** `undefined` while signed out, or if the user has no farm. With `force`, as after a sign-on, it is read again. */
  loadCurrentFarmSummary(force = false): Promise<FarmSummary | undefined> {
    if (force) this.currentFarm = undefined;
    return (this.currentFarm ??= this.find());
  }

  /** Fails with an `AppError` if there is no farm. */
  async needFarm(): Promise<FarmSummary> {
    const farm = await this.loadCurrentFarmSummary();
    if (farm) return farm;
    throw new AppError({ userVisibleMessage: messages.noAccessToFarmData });
  }

  /** Called after a download. While the server doesn't list the chosen farm, another one takes its place. */
  async updateCurrentFarm(): Promise<void> {
    const before = this.currentFarm;
    if (!before || before === signedOut) return;
    const current = await before;
    const farms = await this.loadFarmSummaries();
    if (!farms) return;
    const listed = (farmId?: number | null) => farms.find(({ id }) => id === farmId);
    const farm = current
      ? (listed((this.chosenId ??= current.id)) ?? listed(current.id) ?? firstOf(farms))
      : await this.loadFarm();
    // The user may have signed out or chosen another farm meanwhile.
    if (this.currentFarm !== before) return;
    this.use(farm);
    if (farm?.id === current?.id) return;
    if (farm) this.eventService.publish('farmSelector:selected', farm);
    if (current) this.eventService.publish('farmSelector:replaced', current, farm);
  }

  /** Makes a farm the current one. The caller then has to publish 'farmSelector:selected'. */
  async saveCurrentFarmSummary(farm: FarmSummary): Promise<FarmSummary | undefined> {
    this.chosenId = farm.id;
    this.use(farm);
    await this.updateCurrentFarm();
    const current = await this.currentFarm;
    if (current) await this.saveSelectedFarmId(current.id);
    return current;
  }

  async selectFarmById(farmId: number): Promise<void> {
    const farm = (await this.loadFarmSummaries())?.find(({ id }) => id === farmId);
    if (!farm) {
      console.warn(`FarmService.selectFarmById: farmId: ${farmId} not found.  Ignoring`);
      return;
    }
    await this.saveCurrentFarmSummary(farm);
    this.eventService.publish('farmSelector:selected', farm);
  }

  /** Remembers the choice for the user's next sign-on. */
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

  /** If this fails, the next call of `loadCurrentFarmSummary` tries again. */
  private async find(): Promise<FarmSummary | undefined> {
    try {
      return await this.loadFarm();
    } catch (failure) {
      this.currentFarm = undefined;
      throw failure;
    }
  }

  private async loadFarm(): Promise<FarmSummary | undefined> {
    const session = await this.userSessionService.loadSession();
    if (!session) {
      console.log('FarmService.loadCurrentFarmSummary called but user not logged in.  This is normal.');
      return undefined;
    }
    const [farms, selected] = await Promise.all([
      this.loadFarmSummaries(),
      this.sessionStorageService.loadValue<number>(this.selectedFarmKey(session)),
    ]);
    this.chosenId = selected;
    return farms?.find(({ id }) => id === selected) ?? firstOf(farms ?? []);
  }

  private use(farm: FarmSummary | undefined) {
    this.currentFarm = Promise.resolve(farm);
  }

  private selectedFarmKey({ userID }: UserSession): string {
    return `userData:selectedFarmId:${userID}`;
  }
}

function firstOf(farms: readonly FarmSummary[]): FarmSummary | undefined {
  return [...farms].sort((one, other) => one.id - other.id)[0];
}

function nameOf({ userFarmName, globalFarmName }: FarmSummary): string {
  return userFarmName || globalFarmName || '';
}
