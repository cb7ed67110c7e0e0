/*
 * Keeps the web addresses and paths of the portal: built-in defaults, overlaid with what the
 * client settings contain. The getters are made at run time from the names of the defaults and
 * read the current configuration when called. Until `initialize` has loaded the settings, they
 * return the defaults.
 */
import { inject, Injectable } from '@angular/core';

import { buildSettings } from '@/core/configuration/build-settings';
import { EventService } from '@/core/events/event.service';
import { SettingsService } from '@/server/settings/settings.service';

import { isOpenable } from './web-address';

const { webSites } = buildSettings;

const defaults = {
  baseUrlQuenlowBusiness: webSites.business,
  baseUrlQuenlowStores: webSites.stores,
  baseUrlQuenlowRewards: webSites.rewards,
  pathQuenlowBusinessDashboard: '/dashboard',
  pathQuenlowStoreRewardsLogin: '/api/access/init',
  pathSalesforceExternalRedirect: '/CorvaneCommunityRedirect',
  pathSalesforcePracticesAndProcedures: '/animal_practices_and_procedures',
  pathSalesforceRecordings: '/recordings',
  pathSalesforcePlexa: '/Plexa',
};

type WebSettingsConfig = typeof defaults;
/**
 * Derives the getter names from the defaults, so a new entry there gets a typed getter without
 * further code.
 */
type Getters = { [Name in keyof WebSettingsConfig as `get${Capitalize<Name>}`]: () => string };

/** The addresses of the co-operative's web pages: `getPathSalesforcePlexa()`. The record server may change them. */
@Injectable({ providedIn: 'root' })
export class WebSettingsService extends (class {} as new () => Getters) {
  private readonly settingsService = inject(SettingsService);
  private readonly eventService = inject(EventService);
  private config = defaults;

  constructor() {
    super();
    for (const name of Object.keys(defaults) as (keyof WebSettingsConfig)[]) {
      const getter = `get${name[0].toUpperCase()}${name.slice(1)}`;
      // The arrow function looks up `this.config` at each call. A value copied here would stay at
      // the default after a reload.
      Object.assign(this, { [getter]: () => this.config[name] });
    }
  }

  initialize(): void {
    void this.loadConfig();
    this.eventService.subscribe('feed:refreshed', () => void this.loadConfig());
  }

  private async loadConfig() {
    const changes = await this.settingsService.loadClientSetting<object>('webSettingsConfig');
    const usable = Object.entries(changes ?? {}).filter(([name, value]) => isUsable(name, value));
    // Starts from the defaults, not from the former configuration, so a setting that is withdrawn
    // or becomes unusable falls back to its default.
    this.config = { ...defaults, ...Object.fromEntries(usable) };
  }
}

/** A site must be a full address, a path can be any text. */
function isUsable(name: string, value: unknown): boolean {
  return typeof value === 'string' && !!value && (!name.startsWith('baseUrl') || isOpenable(value));
}
