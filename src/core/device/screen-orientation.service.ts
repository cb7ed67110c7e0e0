/*
 * Locks a phone to portrait and leaves tablets and browsers alone. `initialize` doesn't wait for
 * the lock: it passes the promise to `unattended`. The orientation is logged before the decision,
 * and again once a phone is locked.
 */
import { inject, Injectable } from '@angular/core';

import { currentOrientation, lockToPortrait } from '@/platform/orientation';
import { unattended } from '@/platform/phone';
import { PlatformService } from '@/platform/platform.service';

@Injectable({ providedIn: 'root' })
export class ScreenOrientationService {
  private readonly platformService = inject(PlatformService);

  /** Tablets turn freely, phones stay upright. */
  initialize(): void {
    if (this.platformService.isDevice()) unattended(this.keepPhoneUpright(), 'keep the screen upright');
  }

  private async keepPhoneUpright(): Promise<void> {
    console.log('ScreenOrientationService: ', await currentOrientation());
    if (this.platformService.isTablet()) return;
    await lockToPortrait();
    console.log('ScreenOrientationService: locked, ', await currentOrientation());
  }
}
