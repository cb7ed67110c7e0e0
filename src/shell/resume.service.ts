/*
 * Runs a fixed chain of steps each time the platform reports a resume. Launch parameters come
 * first, then the session decides whether the screens and the feed are updated, and the upgrade
 * check and the 'app:resumed' event close the chain for signed-in and signed-out users alike. The
 * steps are awaited one after another, so a step that rejects keeps the later ones from running.
 */
import { inject, Injectable } from '@angular/core';

import { EventService } from '@/core/events/event.service';
import { AppExitService } from '@/navigation/errors/app-exit.service';
import { CustomUrlSchemeService } from '@/navigation/launch/custom-url-scheme.service';
import { onResume } from '@/platform/app-lifecycle';
import { RefreshService } from '@/server/feed/refresh.service';
import { UpgradeAppService } from '@/server/settings/upgrade-app.service';
import { MhcLaunchService } from '@/features/mhc/mhc-launch.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { ApiTimestampService } from './api-timestamp.service';

/** Updates the app when it returns from the background, often after a night. */
@Injectable({ providedIn: 'root' })
export class ResumeService {
  private readonly apiTimestampService = inject(ApiTimestampService);
  private readonly appExitService = inject(AppExitService);
  private readonly customUrlSchemeService = inject(CustomUrlSchemeService);
  private readonly eventService = inject(EventService);
  private readonly mhcLaunchService = inject(MhcLaunchService);
  private readonly refreshService = inject(RefreshService);
  private readonly upgradeAppService = inject(UpgradeAppService);
  private readonly userSessionService = inject(UserSessionService);

  initialize(): void {
    // Nothing listens for a resume until this has been called. A second call would register a
    // second listener and run the chain twice.
    onResume(() => void this.resume());
  }

  async resume(): Promise<void> {
    // Checked before anything else, so that after a fatal error not even the closing event is
    // published.
    if (this.appExitService.userNotified) {
      console.log('ResumeService: nothing starts any more after a fatal error');
      return;
    }
    await this.customUrlSchemeService.checkLaunchParametersOnStartOrResume();
    // Loaded anew on each resume and after the launch parameters were handled, so the branch below
    // goes by the session as it is then.
    const session = await this.userSessionService.loadSession();
    this.mhcLaunchService.navigateIfLaunchedFromMhcNotification();
    if (session) {
      const { localLastUpdated, apiLastUpdated } = session;
      console.log(`ResumeService: last download at ${localLastUpdated}, of the server's ${apiLastUpdated}`);
      // Yesterday's list mustn't stay on the screen until the server has responded.
      this.apiTimestampService.checkForUpdate();
      // Awaited, so that new data is announced before the upgrade check and before 'app:resumed'.
      await this.refreshService.refresh();
    }
    await this.upgradeAppService.checkUpgradeLevel();
    this.eventService.publish('app:resumed');
  }
}
