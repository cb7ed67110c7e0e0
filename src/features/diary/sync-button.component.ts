import { Component, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { SyncService } from './sync.service';

/** Says when the phone last heard from the server, and asks again when it is tapped. */
@Component({
  selector: 'app-sync-button',
  imports: [IconComponent],
  template: `
    @if (syncService.isSyncing()) {
      <span class="way" role="status">Syncing<app-icon class="turning" name="sync" /></span>
    } @else {
      <button class="way" (click)="sync()">
        Last Sync {{ lastSync() }}<app-icon name="sync" /><span class="unseen">Sync Now</span>
      </button>
    }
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
  private readonly gaService = inject(FirebaseAnalyticsService);

  protected async sync() {
    await this.syncService.sync();
    this.gaService.trackEvent('Vantelle_SyncTap');
  }
}
