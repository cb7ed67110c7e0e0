/*
 * Provides replacements for the services that the gallery's components inject, so that they can be
 * drawn without a server. Loads answer from constants, actions and tracking go to the console, and
 * the page life-cycle calls do nothing. The one piece of state is `current`, which saving a farm
 * replaces and later loads return.
 */
import { type Provider } from '@angular/core';

import { ActionRunner } from '@/actions/action-runner';
import { NavigationStack } from '@/navigation/navigation-stack';
import { PageLoader } from '@/navigation/page-loader';
import { TabsService } from '@/navigation/tabs.service';
import { type FarmSummary } from '@/records/farm-summary';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { FarmService } from '@/server/farm-data/farm.service';
import { type OnlineStatus, OnlineStatusService } from '@/server/network/online-status.service';

/**
 * One farm has a long name and another has none at all, which leaves just its id.
 */
const farms: FarmSummary[] = [
  { id: 10234, userFarmName: 'Totara Flat' },
  { id: 10871, userFarmName: 'The Run-off Behind the Old Cheese Factory at Upper Moutere' },
  { id: 11002 },
  { id: 11003, globalFarmName: 'Home' },
  { id: 11004, globalFarmName: 'Hill' },
  { id: 11005, globalFarmName: 'River' },
];
const ignore = () => undefined;
/**
 * Held by the module, so a chosen farm lasts until the page is loaded again.
 */
let current = farms[0];

const fed = (groupMobName: string) => ({ groupMobName, appliedDate: Date.now() });

const offline: OnlineStatus = {
  isOnline: false,
  hasQueuedChanges: true,
  hasSyncError: false,
  isPhoneFull: false,
};
/**
 * A name given by the user goes before the global one, and a missing name leaves no trailing
 * space: "11003 Home", but "11002".
 */
const formatFarm = ({ id, userFarmName, globalFarmName }: FarmSummary) =>
  [id, userFarmName ?? globalFarmName].filter(Boolean).join(' ');

/** Stubs for the components in the gallery: six farms, no connection, no navigation. */
export const standIns: Provider[] = [
  { provide: ActionRunner, useValue: { run: console.log } },
  {
    provide: FarmService,
    useValue: {
      loadFarmSummaries: async () => farms,
      loadCurrentFarmSummary: async () => current,
      // The assignment is also the result, so the promise yields the farm that was saved.
      saveCurrentFarmSummary: async (farm: FarmSummary) => (current = farm),
      loadCurrentFarmDisplayName: async () => formatFarm(current),
      // Lists other than the feeds are empty. The feeds are dated at the moment of loading, so
      // they count as recent however long the gallery is open.
      load: async (list: string) =>
        list === 'feedApplications' ? ['Heifers', 'Mob 2', 'Mob 10', 'Dry cows at the run-off'].map(fed) : [],
      formatFarm: (farm?: FarmSummary) => (farm ? formatFarm(farm) : ''),
    },
  },
  { provide: PageLoader, useValue: { has: () => true } },
  { provide: OnlineStatusService, useValue: { loadMostRecentStatus: async () => offline } },
  { provide: FirebaseAnalyticsService, useValue: { trackEvent: console.log, trackView: console.log } },
  { provide: TabsService, useValue: { isAddFlowCompleted: () => false, isCurrentTabDiaryTab: () => true } },
  {
    provide: NavigationStack,
    useValue: {
      pageOpened: ignore,
      pageShown: ignore,
      pageClosed: ignore,
      push: console.log,
      pop: async () => history.back(),
    },
  },
];
