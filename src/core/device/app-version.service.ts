import { inject, Injectable } from '@angular/core';

import { loadAppRecord } from '@/platform/app-record';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class AppVersionService {
  private readonly platformService = inject(PlatformService);
  private cachedAppVersion?: string;
  private cachedAppName?: string;

  async initialize(): Promise<void> {
    const app = this.platformService.isBrowser()
      ? { version: 'Browser-App-Version', name: 'Browser-App-Name' }
      : await loadAppRecord();
    this.cachedAppVersion = app?.version;
    this.cachedAppName = app?.name;
  }

  /** Nothing until `initialize` has completed. */
  getAppVersion(): string | undefined {
    return this.cachedAppVersion;
  }

  getAppName(): string | undefined {
    return this.cachedAppName;
  }
}
