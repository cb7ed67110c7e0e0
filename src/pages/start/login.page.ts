/*
 * Hosts the login form and takes the user into the app once a session exists. There are two ways
 * there: a completed login, and a session found when the app returns to the foreground. Both go
 * through loginSuccess, which refreshes the stored farm and then starts the startup navigation.
 * The page also follows the keyboard height to adapt its layout.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { IconComponent } from '@/components/icon/icon.component';
import { readingGreen } from '@/components/theme-color';
import { BUILD_LOGIN_SETTINGS_ENABLED } from '@/core/configuration/build-values';
import { StatusBarService } from '@/core/device/status-bar.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { onResume } from '@/platform/app-lifecycle';
import { onKeyboardHeight } from '@/platform/keyboard';
import { FarmService } from '@/server/farm-data/farm.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { LoginFormComponent } from './login-form.component';

const cog =
  'M10.2 5.2v-3h3.5v3l1.8.7 2.2-2.1 2.5 2.5-2.1 2.2.7 1.7h3v3.5h-3l-.7 1.8 2.1 2.2-2.5 2.5-2.2-2.1-1.8.7v3h-3.5v-3l-1.7-.7-2.2 2.1-2.5-2.5 2.1-2.2-.7-1.8h-3v-3.5h3l.7-1.7-2.1-2.2 2.5-2.5 2.2 2.1zM12 15a3 3 0 1 0 0-6 3 3 0 0 0 0 6z';

/** The first page while no user is signed in. */
@Component({
  selector: 'page-login',
  imports: [IconComponent, IonContent, LoginFormComponent],
  templateUrl: './login.page.html',
  styleUrl: './login.page.css',
})
export class LoginPage extends Page {
  private readonly farmService = inject(FarmService);
  private readonly navigationService = inject(NavigationService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly userSessionService = inject(UserSessionService);
  /**
   * A build value supplied through injection, so it stays the same while the app runs.
   */
  protected readonly showConfigureButton = inject(BUILD_LOGIN_SETTINGS_ENABLED);
  /**
   * Templates can only reach members of the class, so the module constant is repeated as a field.
   */
  protected readonly cog = cog;
  /** Then the logo makes room for the form. */
  protected readonly keyboardOpen = signal(false);

  constructor() {
    super();
    const destroyRef = inject(DestroyRef);
    // A height of 0 means closed, so 0 gives false and 300 gives true. The function returned by
    // onKeyboardHeight is run when the page is destroyed, as is the one from onResume below.
    destroyRef.onDestroy(onKeyboardHeight((height) => this.keyboardOpen.set(height > 0)));
    destroyRef.onDestroy(onResume(() => void this.lookForSession()));
  }

  protected override pageDidEnter() {
    this.statusBarService.updateStatusBar(readingGreen, 'lightText');
  }

  protected openServerPreferences() {
    return this.navigationService.push('ServerPreferencesPage');
  }

  /** If the phone was locked when the app started, the session may only be readable now. */
  private async lookForSession() {
    // Without a session nothing happens and the form stays, so this may run on each resume.
    if (await this.userSessionService.isLoggedIn()) await this.loginSuccess();
  }

  /**
   * Also called by lookForSession, so it must not rely on anything typed into the form.
   */
  protected async loginSuccess() {
    // The stored farm may be that of an earlier user.
    await this.farmService.loadCurrentFarmSummary(true);
    // Waits for the farm, so that the next page doesn't start with the farm of someone else.
    await this.navigationService.navigateOnStartup();
  }
}
