/*
 * The root component: it holds the navigation stack and the side menu, and starts the app from its
 * constructor. The splash screen stays until the startup service has completed, so the user
 * doesn't see the stack while it is still empty.
 */
import { afterEveryRender, Component, inject } from '@angular/core';
import { IonApp } from '@ionic/angular/ion-app';
import { IonNav } from '@ionic/angular/ion-nav';

import { SplashScreenService } from '@/core/device/splash-screen.service';
import { LoggerService } from '@/core/logging/logger.service';
import { AppUtilService } from '@/navigation/app-util.service';
import { keepFocus } from '@/navigation/focus';
import { NavigationService } from '@/navigation/navigation.service';
import { NavigationStack } from '@/navigation/navigation-stack';

import { AppStartupService } from './app-startup.service';
import { SideMenuComponent } from './side-menu/side-menu.component';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonNav, NavigationStack, SideMenuComponent],
  template: `
    <ion-app>
      @if (shouldCreateMenu()) {
        @defer (on idle; when navigationService.isMenuAwaited()) {
          <app-side-menu />
        }
      }
      <!-- The framework hides the element with this id from screen readers while a dialog is open. -->
      <ion-nav id="ion-view-container-root" appNavigationStack />
    </ion-app>
  `,
})
export class MyApp {
  private readonly appStartupService = inject(AppStartupService);
  private readonly appUtilService = inject(AppUtilService);
  private readonly loggerService = inject(LoggerService);
  protected readonly navigationService = inject(NavigationService);
  private readonly splashScreenService = inject(SplashScreenService);

  constructor() {
    // Comes first, so that logging is set up before any startup step runs.
    this.loggerService.initLogging();
    afterEveryRender(keepFocus);
    void this.startApp();
  }

  /**
   * False while there is no root page, and for pages that don't define shouldShowMenu.
   */
  protected shouldCreateMenu(): boolean {
    return this.appUtilService.getRootPageInstance()?.shouldShowMenu?.() ?? false;
  }

  private async startApp(): Promise<void> {
    await this.appStartupService.initialize();
    this.splashScreenService.hide();
  }
}
