/*
 * Starts the beta-testing plug-in and hands it log lines. The logger calls `initialize` once
 * before it wraps the console, then `log` for every line it stores.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { logForBetaTesting, startBetaTesting } from '@/platform/beta-testing';
import { PlatformService } from '@/platform/platform.service';

/** The beta-testing service, where a build carries it. */
@Injectable({ providedIn: 'root' })
export class TestFairyService {
  private readonly platformService = inject(PlatformService);

  initialize(): void {
    const started = startBetaTesting(appConfig.testFairyAppToken);
    console.log(`TestFairyService.initialize: ${started ? 'started' : 'the plug-in is not installed'}`);
  }

  log(message: string): void {
    // On other platforms the line is dropped here and remains in the logger's buffer.
    if (this.platformService.isIOS()) logForBetaTesting(message);
  }
}
