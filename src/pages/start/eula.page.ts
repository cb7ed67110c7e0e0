/*
 * Shows the agreement and lets the user accept it or back out. Accepting passes the signed-in
 * user's ID to the EulaService and then hands over to the startup navigation. Cancelling only
 * publishes a logout event and leaves the rest to its listeners.
 */
import { Component, inject, signal } from '@angular/core';

import { StatusBarService } from '@/core/device/status-bar.service';
import { EventService } from '@/core/events/event.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { EulaService } from '@/server/session/eula.service';
import { UserSessionService } from '@/server/session/user-session.service';

import { AgreementComponent } from './agreement.component';

/** Must be accepted once by each user on each device. */
@Component({
  selector: 'page-eula',
  imports: [AgreementComponent],
  templateUrl: './eula.page.html',
  styleUrl: './eula.page.css',
})
export class EulaPage extends Page {
  private readonly eulaService = inject(EulaService);
  private readonly eventService = inject(EventService);
  private readonly navigationService = inject(NavigationService);
  private readonly statusBarService = inject(StatusBarService);
  private readonly userSessionService = inject(UserSessionService);

  protected readonly acceptTick = signal(false);

  protected override pageDidEnter() {
    this.statusBarService.updateStatusBar('#ffffff', 'darkText');
  }

  protected async onAcceptEula() {
    // Loaded at the moment of acceptance, because the user ID comes from the session. Without a
    // session nothing is accepted and no navigation starts.
    const session = await this.userSessionService.loadSession();
    if (!session) {
      console.warn('EulaPage: nobody is signed in who could accept the agreement');
      return;
    }
    // Awaited before navigating, so that a rejected call doesn't let the user move on.
    await this.eulaService.acceptEula(session.userID);
    await this.navigationService.navigateOnStartup();
  }

  protected cancel() {
    this.eventService.publish('user:logout-initiated', true);
  }
}
