/*
 * Sends the user to the co-operative's other apps by building a launch address, or shows an
 * install page where the app is missing. Every launch runs through `openApp`; the paths to it
 * differ in their parameters. An ordinary launch takes them from the session, and without a
 * session nothing opens. A request for a password sends the original launch query along with a new
 * id, which stays in `requestIds` until `takeAwaitedSignOn` meets it in a response. These ids and
 * the last install page live in memory, so a restart forgets them.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AppStoreService } from '@/core/device/app-store.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationService } from '@/navigation/navigation.service';
import { type Page } from '@/navigation/pages/page';
import { PlatformService } from '@/platform/platform.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { type ExternalAppDefinition, ExternalAppDefinitionService } from './external-app-definition.service';
import { ExternalAppLaunchService } from './external-app-launch.service';
import { type LaunchParameters, launchQueryOf } from './launch-parameters';

/** Opens the co-operative's other apps for the user who is signed in here. */
@Injectable({ providedIn: 'root' })
export class OpenAppService {
  private readonly alertService = inject(AlertService);
  private readonly appStoreService = inject(AppStoreService);
  private readonly externalAppDefinitionService = inject(ExternalAppDefinitionService);
  private readonly externalAppLaunchService = inject(ExternalAppLaunchService);
  private readonly navigationService = inject(NavigationService);
  private readonly platformService = inject(PlatformService);
  private readonly userSessionService = inject(UserSessionService);
  /** The ids of requests for a password, to recognise the responses. */
  private readonly requestIds = new Set<string>();
  /** Another one takes its place. */
  private installPage?: Page;

  openKestrowApp(destination: string, farmId?: number): Promise<void> {
    return this.openForUser(this.externalAppDefinitionService.APP_KESTROW, destination, farmId);
  }

  openOstrelApp(destination: string): Promise<void> {
    return this.openForUser(this.externalAppDefinitionService.APP_OSTREL, destination);
  }

  /** `null` if nobody is signed in. */
  async getExternalAppLaunchParameters(
    destination: string,
    farmId?: number,
  ): Promise<LaunchParameters | null> {
    const session = await this.userSessionService.loadSession();
    if (!session) {
      console.warn('Attempt to get external launch parameters but user is not logged in');
      return null;
    }
    // `URLSearchParams` would send a key with the value `undefined` as the text "undefined", so
    // `farmId` is left out altogether when it isn't given. Farm 0 is still sent, as "0".
    return {
      originatingApp: this.externalAppDefinitionService.myAppShortCode,
      destination,
      userName: session.userName,
      userId: String(session.userID),
      ...(farmId !== undefined && { farmId: String(farmId) }),
    };
  }

  /** If the app isn't installed, opens a page that leads to the store. */
  async openApp(definition: ExternalAppDefinition, parameters: LaunchParameters): Promise<void> {
    if (this.platformService.isBrowser()) {
      console.log('openApp not supported in the browser');
      return;
    }
    if (!(await this.externalAppLaunchService.isAppInstalled(definition))) {
      const earlier = this.installPage;
      await this.navigationService.push('InstallAppPage', {
        externalAppDefinition: definition,
        appLaunchParameters: parameters,
      });
      // Known only after the push: read earlier, it would be the page beneath, which the next
      // install page would then close. The former install page leaves last, when the new one has
      // already come in.
      this.installPage = this.navigationService.getActiveNavController().currentPage();
      await earlier?.leave();
      return;
    }
    // A failed launch ends here with a message, so callers can't tell it from a success. A failure
    // to open the install page does reach them.
    try {
      const address = `${definition.customUrlScheme}?${launchQueryOf(parameters)}`;
      await this.externalAppLaunchService.launchInstalledApp(definition, address);
    } catch (failure) {
      console.warn(`${definition.displayName} did not open:`, failure);
      await this.alertService.info(appConfig.messages.unexpectedError);
    }
  }

  openStoreListing({ iosLink, androidLink }: ExternalAppDefinition): void {
    this.appStoreService.openAppStore(iosLink, androidLink);
  }

  /** Opens another app with a one-time password, which signs the user on there, or with a request for one. */
  async autoLoginExternalCorvaneApp(shortCode: string, parameters: LaunchParameters): Promise<void> {
    const definition = this.externalAppDefinitionService.getAppDefinition(shortCode);
    if (definition) await this.openApp(definition, parameters);
    else await this.alertService.info(appConfig.messages.unexpectedError);
  }

  /** Asks the app that launched this one to sign its user on here too. */
  requestOneTimePasswordExternalCorvaneApp(shortCode: string, launchQuery: string): Promise<void> {
    const requestId = crypto.randomUUID();
    this.requestIds.add(requestId);
    const launch = new URLSearchParams(launchQuery);
    // Replaces any id that the link already had, so the query carries just the new one.
    launch.set('requestId', requestId);
    // `openApp` encodes the launch query a second time, so that its "&" and "=" don't split the
    // outer one: `farmId=7&destination=a%20b` travels as `farmId%3D7%26destination%3Da%2520b`.
    return this.autoLoginExternalCorvaneApp(shortCode, {
      targetApp: this.externalAppDefinitionService.myAppShortCode,
      originalLaunchQueryString: launchQueryOf(launch),
      destination: 'request-otp',
    });
  }

  /** Returns true once for each sign-on that this app has requested. */
  takeAwaitedSignOn({ requestId }: LaunchParameters): boolean {
    // `delete` finds and removes the id in one step, so a second response with the same id gives
    // false, as does one without an id.
    return requestId !== undefined && this.requestIds.delete(requestId);
  }

  private async openForUser(
    definition: ExternalAppDefinition,
    destination: string,
    farmId?: number,
  ): Promise<void> {
    const parameters = await this.getExternalAppLaunchParameters(destination, farmId);
    if (parameters) await this.openApp(definition, parameters);
  }
}
