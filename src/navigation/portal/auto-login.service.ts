import { inject, Injectable } from '@angular/core';

import { GlobalsService } from '@/core/analytics/globals.service';
import { appConfig } from '@/core/configuration/app-config';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { success } from '@/server/transport/server-messages';

/** What a launch of one of the co-operative's apps by another carries along. */
export interface LaunchParameters {
  originatingApp?: string;
  destination?: string;
  userName?: string;
  userId?: string;
  farmId?: string;
  otp?: string;
}

const passedOn = ['originatingApp', 'destination', 'userName', 'userId', 'farmId'] as const;

/** Launches the co-operative's other apps. */
export abstract class SiblingApps {
  /** The app's name; nothing for a short code that isn't known. */
  abstract getDisplayName(shortCode: string): string | undefined;
  abstract autoLoginExternalCorvaneApp(shortCode: string, parameters: LaunchParameters): Promise<void>;
}

/** Signs the user on to a sibling app that has asked for it, with a password that holds once. */
@Injectable({ providedIn: 'root' })
export class AutoLoginService {
  private readonly siblingApps = inject(SiblingApps);
  private readonly networkService = inject(NetworkService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly apiService = inject(ApiService);
  private readonly alertService = inject(AlertService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);

  /** Never fails: problems are told to the user here. Only a known app gets a password, and only for its own use. */
  async attemptAutoLogin(targetApp: string, launchParameters: LaunchParameters): Promise<void> {
    const displayName = this.siblingApps.getDisplayName(targetApp);
    if (!displayName) console.warn('Unable to find targetApp with short code: ', targetApp);
    if (await this.networkService.loadNetworkOffline()) {
      const app = displayName ? ` to the ${displayName} App` : '';
      return this.alertService.info(
        `Unable to log in${app} as your device appears to be offline. Please connect and try again.`,
      );
    }
    const otp = displayName && (await this.loadOneTimePassword());
    if (!otp) return this.alertService.info(appConfig.messages.unexpectedError);
    this.gaService.trackEvent(this.globalsService.GA_EVENT_AUTO_LOGIN_SOURCE);
    const parameters: LaunchParameters = { otp };
    for (const name of passedOn) if (launchParameters[name]) parameters[name] = launchParameters[name];
    await this.siblingApps.autoLoginExternalCorvaneApp(targetApp, parameters);
  }

  private async loadOneTimePassword(): Promise<string | undefined> {
    await this.spinnerService.showSpinner(appConfig.messages.pleaseWait);
    try {
      const session = await this.userSessionService.loadSession();
      if (!session) return undefined;
      const { otp, ...answer } = await this.apiService.requestOneTimePassword(session.token);
      if (answer.responseCode === success) return otp;
      console.warn('No one-time password:', answer.responseCode, answer.responseDescription, answer.errorID);
    } catch (failure) {
      console.warn('No one-time password:', failure);
    } finally {
      await this.spinnerService.dismissSpinner();
    }
    return undefined;
  }
}
