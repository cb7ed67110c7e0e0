import { Component, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';

import { SplashScreenService } from '@/core/device/splash-screen.service';
import { LoggerService } from '@/core/logging/logger.service';
import { NavigationStack } from '@/navigation/navigation-stack';

import { AppStartupService } from './app-startup.service';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav, NavigationStack],
  template: `<ion-app><ion-nav appNavigationStack /></ion-app>`,
})
export class MyApp {
  private readonly appStartupService = inject(AppStartupService);
  private readonly loggerService = inject(LoggerService);
  private readonly splashScreenService = inject(SplashScreenService);

  constructor() {
    this.loggerService.initLogging();
    void this.startApp();
  }

  private async startApp(): Promise<void> {
    await this.appStartupService.initialize();
    this.splashScreenService.hide();
  }
}
