import { Injectable } from '@angular/core';

import { hideSplashScreen } from '@/platform/splash-screen';

/** What the phone shows until the app has something to show. */
@Injectable({ providedIn: 'root' })
export class SplashScreenService {
  private splashScreenHidden = false;

  hide(): void {
    if (this.splashScreenHidden) return;
    this.splashScreenHidden = true;
    hideSplashScreen();
  }
}
