import { inject, Injectable } from '@angular/core';

import { openByPhone } from '@/platform/app-launcher';
import { unattended } from '@/platform/phone';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class BrowserService {
  private readonly platformService = inject(PlatformService);

  /**
   * Target "_system" hands the address to the operating system: web pages to the browser, "tel:" to the dialler, store
   * addresses to the store. The address is not logged: it can carry a one-time password.
   */
  openWindow(url: string, target = '_system', options?: string): Window | null {
    console.log('BrowserService.openWindow: target ', target);
    if (this.platformService.isDevice() && target === '_system') {
      unattended(openByPhone(url), 'open an address');
      return null;
    }
    return window.open(url, target === '_system' ? '_blank' : target, options ?? 'noopener');
  }
}
