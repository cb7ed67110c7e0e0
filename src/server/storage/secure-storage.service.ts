import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { PlatformService } from '@/platform/platform.service';

import { browserStore } from './browser-store';
import { type KeyValueStore } from './key-value-store';
import { SecureKeyValueService } from './secure-key-value.service';

/** Stores the session encrypted, so that other apps can't read it. In a browser, which is for development, it isn't. */
@Injectable({ providedIn: 'root' })
export class SecureStorageService implements KeyValueStore {
  private readonly platformService = inject(PlatformService);
  private readonly secureKeyValueService = inject(SecureKeyValueService);
  private initialized = false;

  loadValue<T>(key: string): Promise<T | null>;
  loadValue<T>(key: string, defaultValue: T): Promise<T>;
  async loadValue<T>(key: string, defaultValue: T | null = null): Promise<T | null> {
    return (await this.store()).loadValue(key, defaultValue);
  }

  async saveValue(key: string, value: unknown): Promise<void> {
    await (await this.store()).saveValue(key, value);
  }

  async deleteValue(key: string): Promise<void> {
    await (await this.store()).deleteValue(key);
  }

  private async store(): Promise<KeyValueStore> {
    if (browserStore && this.platformService.isBrowser()) return browserStore;
    if (!this.initialized) {
      // If this fails on Android, it always will; on iOS, the next call tries again.
      this.initialized = this.platformService.isAndroid();
      await this.secureKeyValueService.create(appConfig.appShortName);
      this.initialized = true;
    }
    return this.secureKeyValueService;
  }
}
