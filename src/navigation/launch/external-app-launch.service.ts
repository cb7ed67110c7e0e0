import { inject, Injectable } from '@angular/core';

import { isAppThere, openInApp } from '@/platform/app-launcher';
import { PlatformService } from '@/platform/platform.service';

import { type ExternalAppDefinition } from './external-app-definition.service';

/** The co-operative's other apps, as this phone has them. */
@Injectable({ providedIn: 'root' })
export class ExternalAppLaunchService {
  private readonly platformService = inject(PlatformService);

  isAppInstalled({ iosSchemeName, androidSchemeName }: ExternalAppDefinition): Promise<boolean> {
    return isAppThere(this.platformService.isIOS() ? iosSchemeName : androidSchemeName);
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
