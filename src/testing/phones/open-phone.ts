/*
 * Opens the app's real services on whatever the phone has stored, and reads back what its user
 * would see. openPhone comes first: it builds a fresh injector with the given fake server and
 * clock, and lookAround then takes its services from that same injector through TestBed. The
 * result is plain data, so that a spec can keep it as JSON and compare a later opening with it.
 */
import { TestBed } from '@angular/core/testing';

import { appConfig } from '@/core/configuration/app-config';
import { BUILD_LOGIN_SETTINGS_ENABLED } from '@/core/configuration/build-values';
import { Clock } from '@/core/dates/clock';
import { type Moment, nowAt } from '@/core/dates/time';
import { AppVersionService } from '@/core/device/app-version.service';
import { DiaryService } from '@/features/diary/diary.service';
import { DiseaseService } from '@/features/diseases/disease.service';
import { DrugCategoriesService } from '@/features/drugs/drug-categories.service';
import { TeatSalveReasonsService } from '@/features/mobs/teat-salve-reasons.service';
import { UserPreferencesService } from '@/features/paddocks/user-preferences.service';
import { StartupPageService } from '@/navigation/start/startup-page.service';
import { feedKeys } from '@/records/feed-keys';
import { type RecordListName, recordLists } from '@/records/record-lists';
import { RedPagesService } from '@/features/support/red-pages.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { UpgradeAppService } from '@/server/settings/upgrade-app.service';
import { NotificationSettingsService } from '@/server/push/notification-settings.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { FileStorageService } from '@/server/storage/file-storage.service';
import { LocalSettingsService } from '@/server/storage/local-settings.service';
import { SessionStorageService } from '@/server/storage/session-storage.service';
import { ConfigService } from '@/server/transport/config.service';
import { bootProviders } from '@/shell/boot-providers';

import { type FakeServer } from '../fake-server';

/** Starts the testers' app, which stores the most, on the phone's data. Each reading of its clock is a second later. */
export async function openPhone(server: FakeServer, opened: Moment): Promise<void> {
  // time() moves the clock and now() only looks at it. Opened at 0, the first time() gives 1000
  // and the second 2000, and now() then stays at 2000 until time() is called again.
  let time = opened;
  const clock = { time: () => (time += 1000), now: () => nowAt(time) } satisfies Clock;
  // Drops the services of an earlier opening, so that nothing they held in memory is carried over.
  // Without it, configuring would throw once something had been injected.
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      ...bootProviders,
      server.provide(),
      { provide: Clock, useValue: clock },
      { provide: BUILD_LOGIN_SETTINGS_ENABLED, useValue: true },
    ],
  });
  // Both steps are awaited, so the version and the local settings are ready before a caller
  // injects anything else.
  await TestBed.inject(AppVersionService).initialize();
  const { storageOverallName, storageLocalSettingsStoreName } = appConfig;
  await TestBed.inject(LocalSettingsService).initialize(storageOverallName, storageLocalSettingsStoreName);
}

/** What the app shows besides the records themselves. */
export async function lookAround() {
  // Kept phones are compared with toMatchObject, which ignores fields that they lack. A field may
  // therefore be added to the result, but renaming or removing one fails for every phone that has
  // it.
  const farmService = TestBed.inject(FarmService);
  const storage = TestBed.inject(SessionStorageService);
  const { todos, nextTanker } = await TestBed.inject(DiaryService).loadDiary();
  const farms = (await farmService.loadFarmSummaries()) ?? [];
  // The custom address is read below without waiting, so the configuration has to be loaded by
  // then.
  await TestBed.inject(ConfigService).whenLoaded();
  // The values are awaited one after another from top to bottom, so the session is loaded and
  // checked before the start page is asked for.
  return {
    session: await TestBed.inject(UserSessionService).loadAndCheckSessionAtStartup(),
    // The page about a new version may come first.
    opens: (await TestBed.inject(StartupPageService).loadStartupPage('notRequired')).replace(
      'WhatsNew',
      'Tabs',
    ),
    isRemindedToUpgrade: (await TestBed.inject(UpgradeAppService).getUpgradeLevel()) !== 'notRequired',
    server: TestBed.inject(ConfigService).getCustomUrl(),
    farm: await farmService.loadCurrentFarmDisplayName(),
    tab: await storage.loadValue('selectedTabIndex'),
    paddockOrder: await TestBed.inject(UserPreferencesService).loadPaddockSortPreferences(),
    notifications: await TestBed.inject(NotificationSettingsService).loadSettings(),
    document: await TestBed.inject(RedPagesService).loadPdfStatus(),
    file: await TestBed.inject(FileStorageService).loadValue('kept in a file'),
    nextTanker,
    diseases: await TestBed.inject(DiseaseService).loadDiseaseNames(),
    drugs: await TestBed.inject(DrugCategoriesService).loadDrugCategories(),
    teatSalveReasons: await TestBed.inject(TeatSalveReasonsService).loadReasons(),
    weeds: await storage.loadValue(feedKeys.TORV_PLANTS),
    today: todos.today.map(({ opens: [page], subtitle }) => `${page}: ${subtitle}`),
    upcoming: todos.upcoming.map(({ opens: [page], subtitle }) => `${page}: ${subtitle}`),
    records: Object.fromEntries(
      await Promise.all(farms.map(async ({ id }) => [id, await countRecords(id)] as const)),
    ),
  };
}

/** All lists that aren't empty, by name. */
async function countRecords(farmId: number): Promise<Record<string, number>> {
  const names = Object.keys(recordLists) as RecordListName[];
  // Each list is asked for by farm, so the selected farm need not change.
  const counts = names.map(async (name) => {
    return [name, (await TestBed.inject(FarmService).load(name, { ofFarm: farmId })).length] as const;
  });
  // A count of 0 is falsy and drops out: paddocks with 2 and feedProducts with 0 become an object
  // with paddocks alone.
  return Object.fromEntries((await Promise.all(counts)).filter(([, count]) => count));
}
