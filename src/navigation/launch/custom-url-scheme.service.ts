import { inject, Injectable } from '@angular/core';

import { onPause } from '@/platform/app-lifecycle';
import { onLaunchAddress } from '@/platform/launch-address';
import { FarmService } from '@/server/farm/farm.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { NavigationService } from '../navigation.service';

/** Follows the links with which other apps open this one. A link can hold a one-time password: it is never logged. */
@Injectable({ providedIn: 'root' })
export class CustomUrlSchemeService {
  private readonly farmService = inject(FarmService);
  private readonly navigationService = inject(NavigationService);
  private readonly userSessionService = inject(UserSessionService);
  private pendingLink?: string;
  /** The start-up, or the resume that a link brings about, will look for one. */
  private isCheckComing = true;

  /** Completes when the link that started the app, if any, is there. */
  async initialize(): Promise<void> {
    onPause(() => (this.isCheckComing = true));
    await onLaunchAddress((address) => this.receive(address));
  }

  /** True when the link has taken over, and whoever asks has nothing left to do. */
  async checkLaunchParametersOnStartOrResume(): Promise<boolean> {
    this.isCheckComing = false;
    const link = this.pendingLink;
    this.pendingLink = undefined;
    return link !== undefined && (await this.handleCustomUrlLaunch(new URLSearchParams(link)));
  }

  private receive(address: string): void {
    const link = address.split('?').at(1);
    if (link === undefined) return;
    this.pendingLink = link;
    if (!this.isCheckComing) void this.checkLaunchParametersOnStartOrResume();
  }

  private async handleCustomUrlLaunch(parameters: URLSearchParams): Promise<boolean> {
    if (!(await this.userSessionService.isLoggedIn())) return false;
    await this.navigationService.navigateAfterCustomUrlLaunch(parameters.get('destination') ?? 'default');
    const farmId = Number(parameters.get('farmId'));
    if (farmId) await this.farmService.selectFarmById(farmId);
    return false;
  }
}
