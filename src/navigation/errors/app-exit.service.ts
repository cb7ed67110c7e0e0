import { inject, Injectable, Injector } from '@angular/core';

import { SplashScreenService } from '@/core/device/splash-screen.service';
import { ExceptionLoggingService } from '@/core/logging/exception-logging.service';
import { PlatformService } from '@/platform/platform.service';

import { NavigationService } from '../navigation.service';

/** Ends a run of the app that can't go on. */
@Injectable({ providedIn: 'root' })
export class AppExitService {
  private readonly exceptionLoggingService = inject(ExceptionLoggingService);
  private readonly injector = inject(Injector);
  private readonly platformService = inject(PlatformService);
  private readonly splashScreenService = inject(SplashScreenService);
  private reported: unknown;

  /** Once people were told, nothing starts any more. */
  userNotified = false;

  exitApp(error: unknown): void {
    console.log(`AppExitService.exitApp called with ${error}`);
    if (this.userNotified) {
      // One failure may be heard of twice, from the framework and from the browser.
      if (error === this.reported || this.platformService.isBrowser()) return;
      console.log('AppExitService.exitApp: the user was already notified');
      this.exceptionLoggingService.flushLogsAndExit();
      return;
    }
    this.userNotified = true;
    this.reported = error;
    if (this.platformService.isDevice()) this.exceptionLoggingService.logUnhandledException(error);
    this.splashScreenService.hide();
    // Asked for only now, because errors are handled before the rest of the app exists.
    void this.injector.get(NavigationService).openModal('FatalErrorModalPage', {});
  }
}
