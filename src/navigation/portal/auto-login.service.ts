/*
 * Turns a sibling app's request into a launch of that app with a fresh one-time password. An
 * attempt passes through a fixed series of gates: the device is online, the app is known, the user
 * agrees, and the server issues a password. A refusal by the user ends it silently, while the
 * other failures end in a message. Nothing is kept between attempts.
 */
import { inject, Injectable } from '@angular/core';

import { appConfig } from '@/core/configuration/app-config';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { SpinnerService } from '@/navigation/dialogs/spinner.service';
import { ExternalAppDefinitionService } from '@/navigation/launch/external-app-definition.service';
import { type LaunchParameters, launchParameterNames } from '@/navigation/launch/launch-parameters';
import { OpenAppService } from '@/navigation/launch/open-app.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { NetworkService } from '@/server/network/network.service';
import { UserSessionService } from '@/server/session/user-session.service';
import { ApiService } from '@/server/transport/api.service';
import { success } from '@/server/transport/server-messages';

/** Signs the user on to a sibling app that has requested it, with a one-time password, if the user agrees. */
@Injectable({ providedIn: 'root' })
export class AutoLoginService {
  private readonly openAppService = inject(OpenAppService);
  private readonly externalAppDefinitionService = inject(ExternalAppDefinitionService);
  private readonly networkService = inject(NetworkService);
  private readonly userSessionService = inject(UserSessionService);
  private readonly apiService = inject(ApiService);
  private readonly alertService = inject(AlertService);
  private readonly spinnerService = inject(SpinnerService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  /** Never fails: errors are shown to the user. Only the co-operative's own apps get a password. */
  async attemptAutoLogin(targetApp: string, launchParameters: LaunchParameters): Promise<void> {
    // Undefined for an app without a definition. The name therefore also decides below whether the
    // user is asked and a password requested.
    const displayName = this.externalAppDefinitionService.getAppDefinition(targetApp)?.displayName;
    if (await this.networkService.isOfflineNow()) {
      const app = displayName ? ` to the ${displayName} App` : '';
      return this.alertService.info(
        `Unable to log in${app} as your device appears to be offline. Please connect and try again.`,
      );
    }
    // Anyone can make such a link, and on some phones any app can pose as the sibling.
    if (displayName && !(await this.isWanted(displayName))) return;
    // An unknown app skips the request and ends in the same message as a failed one, since both
    // leave otp empty.
    const otp = displayName && (await this.loadOneTimePassword());
    if (!otp) return this.alertService.info(appConfig.messages.unexpectedError);
    this.gaService.trackEvent('AutoLoginSource');
    const parameters: LaunchParameters = { otp };
    // Copies only the listed names that have a value, so extra entries in the request go no
    // further. Copying comes after otp is set: a listed name equal to otp would overwrite the new
    // password.
    for (const name of launchParameterNames) {
      if (launchParameters[name]) parameters[name] = launchParameters[name];
    }
    await this.openAppService.autoLoginExternalCorvaneApp(targetApp, parameters);
  }

  private async isWanted(displayName: string): Promise<boolean> {
    const answer = await this.alertService.confirm({
      modalTitle: 'LOG IN',
      modalMessage: `The ${displayName} App wants to log in as you. Continue only if you have just opened it.`,
      confirmText: 'Continue',
      cancelText: 'Cancel',
    });
    // Dismissing the dialog can yield undefined, which counts as no.
    return Boolean(answer);
  }

  private async loadOneTimePassword(): Promise<string | undefined> {
    await this.spinnerService.showSpinner(appConfig.messages.pleaseWait);
    // The finally block takes the spinner down on every way out, including the early return
    // without a session. A thrown error is logged and becomes undefined, so the caller has a
    // single failure case to handle.
    try {
      const session = await this.userSessionService.loadSession();
      if (!session) return undefined;
      // Splitting off otp keeps the password apart from the fields that are logged when the
      // response code is not success.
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
