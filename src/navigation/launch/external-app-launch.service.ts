import { inject, Injectable } from '@angular/core';

import { isAppThere, openInApp } from '@/platform/app-launcher';
import { PlatformService } from '@/platform/platform.service';

import { type ExternalAppDefinition } from './external-app-definition.service';

/** Finds and starts the co-operative's other apps on this phone. */
@Injectable({ providedIn: 'root' })
export class ExternalAppLaunchService {
  private readonly platformService = inject(PlatformService);

  /** Never fails: if the phone can't tell, the app counts as not installed. */
  async isAppInstalled({ iosSchemeName, androidSchemeName }: ExternalAppDefinition): Promise<boolean> {
    try {
      return await isAppThere(this.platformService.isIOS() ? iosSchemeName : androidSchemeName);
    } catch (failure) {
      console.warn('ExternalAppLaunchService.isAppInstalled:', failure);
      return false;
    }
  }

  /** Fails when the phone can't start the app. */
  launchInstalledApp(
    { displayName, androidSchemeName }: ExternalAppDefinition,
    address: string,
  ): Promise<void> {
    console.log('ExternalAppLaunchService: launching ', displayName);
    return openInApp(address, androidSchemeName);
  }
}
