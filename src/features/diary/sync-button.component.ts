import { Component, inject, input, signal } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { SyncService } from './sync.service';

/** Shows when the app last got data from the server. A tap syncs. */
@Component({
  selector: 'app-sync-button',
  imports: [IconComponent],
  host: { '[attr.role]': "wasAsked() ? 'status' : null" },
  template: `
    <button class="way" (click)="sync()">
      @if (syncService.isSyncing()) {
        Syncing<app-icon class="turning" name="sync" />
      } @else {
        Last Sync {{ lastSync() }}<app-icon name="sync" /><span class="unseen">Sync Now</span>
      }
    </button>
  `,
  styles: `
    .turning {
      animation: turn 1s linear infinite;
    }
    @keyframes turn {
      to {
        rotate: 1turn;
      }
    }
  `,
})
export class SyncButtonComponent {
  readonly lastSync = input<string>();

  protected readonly syncService = inject(SyncService);
  /** The new time is only read out if the user has asked for it. */
  protected readonly wasAsked = signal(false);
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected async sync() {
    this.wasAsked.set(true);
    await this.syncService.sync();
    this.gaService.trackEvent('Vantelle_SyncTap');
  }
}
