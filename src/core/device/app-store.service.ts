import { inject, Injectable } from '@angular/core';

import { PlatformService } from '@/platform/platform.service';

import { BrowserService } from './browser.service';

@Injectable({ providedIn: 'root' })
export class AppStoreService {
  private readonly browserService = inject(BrowserService);
  private readonly platformService = inject(PlatformService);

  /** Opens an app's listing in the store of this phone; a browser has none. */
  openAppStore(iosLink: string, androidLink: string): void {
    if (this.platformService.isBrowser()) console.log('AppStoreService: unknown platform, doing nothing');
    else this.browserService.openWindow(this.platformService.isIOS() ? iosLink : androidLink);
  }
}
