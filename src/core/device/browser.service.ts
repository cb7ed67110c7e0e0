import { inject, Injectable } from '@angular/core';

import { openByPhone } from '@/platform/app-launcher';
import { unattended } from '@/platform/phone';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class BrowserService {
  private readonly platformService = inject(PlatformService);

  /**
   * The operating system gets the address: it opens web pages in the browser, "tel:" in the dialler, store addresses in
   * the store. Nothing of it is logged, as it can carry a one-time password.
   */
  openWindow(url: string): void {
    console.log('BrowserService.openWindow');
    if (this.platformService.isDevice()) unattended(openByPhone(url), 'open an address');
    else window.open(url, '_blank', 'noopener');
  }
}
