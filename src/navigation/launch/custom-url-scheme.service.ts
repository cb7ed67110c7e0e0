import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { onPause } from '@/platform/app-lifecycle';
import { onLaunchAddress } from '@/platform/launch-address';
import { FarmService } from '@/server/farm-data/farm.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { AlertService } from '../dialogs/alert.service';
import { NavigationService } from '../navigation.service';
import { AutoLoginService } from '../portal/auto-login.service';
import { allParametersOf, type LaunchParameters, launchParametersOf } from './launch-parameters';
import { OpenAppService } from './open-app.service';

/** Follows the links with which other apps open this one. A link can hold a one-time password: it is never logged. */
@Injectable({ providedIn: 'root' })
export class CustomUrlSchemeService {
  private readonly alertService = inject(AlertService);
  private readonly autoLoginService = inject(AutoLoginService);
  private readonly eventService = inject(EventService);
  private readonly farmService = inject(FarmService);
  private readonly navigationService = inject(NavigationService);
  private readonly openAppService = inject(OpenAppService);
  private readonly userSessionService = inject(UserSessionService);
  private pendingLink?: string;
  /** True until the start or resume that is under way has looked for a link. */
  private isCheckComing = true;
  /** Links that wait for an answer, and those whose one-time password is in use. */
  private readonly followed = new Set<string>();

  /** Completes when the link that started the app, if any, has arrived. */
  async initialize(): Promise<void> {
    onPause(() => (this.isCheckComing = true));
    await onLaunchAddress((address) => this.receive(address)).catch((error: unknown) =>
      console.warn('The phone does not say whether a link has opened the app: ', error),
    );
  }

  async checkLaunchParametersOnStartOrResume(): Promise<void> {
    this.isCheckComing = false;
    const link = this.pendingLink;
    this.pendingLink = undefined;
    if (link !== undefined) await this.handleCustomUrlLaunch(link, launchParametersOf(link));
  }

  private receive(address: string): void {
    const link = address.split('?').at(1);
    if (link === undefined) return;
    this.pendingLink = link;
    if (!this.isCheckComing) void this.checkLaunchParametersOnStartOrResume();
  }

  /** Doesn't wait for dialogs: during the start, the splash screen would cover them. */
  private async handleCustomUrlLaunch(link: string, parameters: LaunchParameters): Promise<void> {
    const { destination = 'default', originatingApp, otp } = parameters;
    const isLoggedIn = await this.userSessionService.isLoggedIn();
    if (isLoggedIn && destination === 'request-otp') {
      const { targetApp = '', originalLaunchQueryString = '' } = parameters;
      const original = allParametersOf(originalLaunchQueryString);
      void this.followOnce(link, () => this.autoLoginService.attemptAutoLogin(targetApp, original));
      return;
    }
    if (this.navigationService.isUpgradeDemanded() || this.navigationService.isFillingIn()) return;
    if (isLoggedIn) {
      await this.navigationService.navigateAfterCustomUrlLaunch(destination);
      if (parameters.farmId) await this.farmService.selectFarmById(Number(parameters.farmId));
    } else if (otp) void this.followOnce(link, () => this.signOn(otp, parameters));
    else if (originatingApp) {
      void this.followOnce(link, () =>
        this.openAppService.requestOneTimePasswordExternalCorvaneApp(originatingApp, link),
      );
    } else {
      console.log(
        'CustomUrlSchemeService - received no originatingApp.  Assuming that caller does not support auto-login',
      );
    }
  }

  /** The same link does nothing until `follow` completes, nor after it if that returns true. */
  private async followOnce(link: string, follow: () => Promise<boolean | void>): Promise<void> {
    if (this.followed.has(link)) return;
    this.followed.add(link);
    if (!(await follow())) this.followed.delete(link);
  }

  /**
   * Asks first, unless this app has requested the password: it could lead into a stranger's account. Returns whether the
   * password is in use now, which it can be only once.
   */
  private async signOn(otp: string, parameters: LaunchParameters): Promise<boolean> {
    const isWanted =
      this.openAppService.takeAwaitedSignOn(parameters) ||
      (await this.alertService.confirm({
        modalTitle: 'LOG IN',
        modalMessage: 'Another app wants to sign you in. Continue only if you just asked for this.',
        confirmText: 'Continue',
        cancelText: 'Cancel',
      }));
    if (isWanted) this.eventService.publish('autoLoginRequested', parameters.userName ?? '', otp);
    return !!isWanted;
  }
}
