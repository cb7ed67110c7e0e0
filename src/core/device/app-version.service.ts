/*
 * Reads the app's version and name once, in `initialize`, and keeps them so that the getters can
 * answer without waiting. In a browser both are fixed texts.
 */
import { inject, Injectable } from '@angular/core';

import { loadAppRecord } from '@/platform/app-record';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class AppVersionService {
  private readonly platformService = inject(PlatformService);
  private cachedAppVersion?: string;
  private cachedAppName?: string;

  async initialize(): Promise<void> {
    // A failed load is only logged: the `catch` then yields `undefined`, both fields become
    // `undefined`, and `initialize` still completes.
    const app = this.platformService.isBrowser()
      ? { version: 'Browser-App-Version', name: 'Browser-App-Name' }
      : await loadAppRecord().catch((error: unknown) =>
          console.warn('The phone does not say which version of the app it has: ', error),
        );
    this.cachedAppVersion = app?.version;
    this.cachedAppName = app?.name;
  }

  /** `undefined` until `initialize` has completed, and if the phone doesn't return a version. */
  getAppVersion(): string | undefined {
    return this.cachedAppVersion;
  }

  getAppName(): string | undefined {
    return this.cachedAppName;
  }
}
