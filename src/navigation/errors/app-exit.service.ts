import { DOCUMENT, inject, Injectable } from '@angular/core';

import { SplashScreenService } from '@/core/device/splash-screen.service';
import { ExceptionLoggingService } from '@/core/logging/exception-logging.service';
import { PlatformService } from '@/platform/platform.service';

import { ModalOpener } from '../modal-opener';

/** Ends a run of the app that can't go on. */
@Injectable({ providedIn: 'root' })
export class AppExitService {
  private readonly document = inject(DOCUMENT);
  private readonly exceptionLoggingService = inject(ExceptionLoggingService);
  private readonly modalOpener = inject(ModalOpener);
  private readonly platformService = inject(PlatformService);
  private readonly splashScreenService = inject(SplashScreenService);
  private reported: unknown;

  /** True once the notice has been shown. From then on, nothing else starts. */
  userNotified = false;

  exitApp(error: unknown): void {
    console.log(`AppExitService.exitApp called with ${error}`);
    if (this.userNotified) {
      // The framework and the browser may both report the same error.
      if (error === this.reported || this.platformService.isBrowser()) return;
      console.log('AppExitService.exitApp: the user was already notified');
      this.exceptionLoggingService.flushLogsAndExit();
      return;
    }
    this.userNotified = true;
    this.reported = error;
    if (this.platformService.isDevice()) this.exceptionLoggingService.logUnhandledException(error);
    this.splashScreenService.hide();
    // A spinner would cover the notice.
    this.document.querySelectorAll('ion-loading').forEach((loading) => void loading.dismiss());
    void this.modalOpener.open('FatalErrorModalPage', {}, 'danger');
  }
}
