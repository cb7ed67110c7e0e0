import { inject, Injectable } from '@angular/core';

import { AppInfoService } from '@/core/device/app-info.service';
import { AppVersionService } from '@/core/device/app-version.service';
import { KeyboardSizingService } from '@/core/device/keyboard-sizing.service';
import { ScreenOrientationService } from '@/core/device/screen-orientation.service';
import { StatusBarService } from '@/core/device/status-bar.service';

/** Starts what runs all the time, one after the other: each may rely on those before it. */
@Injectable({ providedIn: 'root' })
export class AppStartupService {
  private readonly appInfoService = inject(AppInfoService);
  private readonly appVersionService = inject(AppVersionService);
  private readonly keyboardSizingService = inject(KeyboardSizingService);
  private readonly screenOrientationService = inject(ScreenOrientationService);
  private readonly statusBarService = inject(StatusBarService);

  async initialize(): Promise<void> {
    await this.appInfoService.initialize();
    this.keyboardSizingService.initialize();
    await this.appVersionService.initialize();
    this.statusBarService.initialize();
    this.screenOrientationService.initialize();
  }
}
