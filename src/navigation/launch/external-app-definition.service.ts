/*
 * Tells how to find, start and install the sibling apps. `define` builds a definition from the
 * shared app table and the store links of this build, once for each app when the service is
 * created. Lookups by short code then return those same objects.
 */
import { Injectable } from '@angular/core';

import { buildSettings } from '@/core/configuration/build-settings';
import { siblingApps } from '@/core/configuration/sibling-apps';

export type SiblingApp = keyof typeof siblingApps;

/** One of the co-operative's other apps: its name, and how a phone finds, starts and installs it. */
export interface ExternalAppDefinition {
  displayName: string;
  appShortCode: SiblingApp;
  iosSchemeName: string;
  /**
   * The bare package name, without the `://` that the other two schemes end with.
   */
  androidSchemeName: string;
  customUrlScheme: string;
  iosLink: string;
  androidLink: string;
}

@Injectable({ providedIn: 'root' })
export class ExternalAppDefinitionService {
  readonly myAppShortCode = 'vantelle';
  readonly APP_KESTROW = define('kestrow');
  readonly APP_OSTREL = define('ostrel');

  /** `null` for an app that isn't one of the co-operative's. */
  getAppDefinition(shortCode: string): ExternalAppDefinition | null {
    // Only the apps in this list are found. A new key in `siblingApps` widens `SiblingApp`, but
    // needs a field and a place here as well. This app's own code gives `null` too.
    const known = [this.APP_KESTROW, this.APP_OSTREL].find((app) => app.appShortCode === shortCode);
    if (!known) {
      console.warn(
        'ExternalAppDefinitionService.getAppDefinition called with unrecognized short code ',
        shortCode,
      );
    }
    return known ?? null;
  }
}

function define(appShortCode: SiblingApp): ExternalAppDefinition {
  const { displayName, iosScheme, launchScheme, androidPackage } = siblingApps[appShortCode];
  return {
    displayName,
    appShortCode,
    iosSchemeName: `${iosScheme}://`,
    androidSchemeName: androidPackage,
    customUrlScheme: `${launchScheme}://`,
    iosLink: buildSettings.appStoreLinks[appShortCode],
    androidLink: `market://details?id=${androidPackage}`,
  };
}
