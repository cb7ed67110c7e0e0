import { Component, computed, effect, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { SyncService } from './sync.service';

/**
 * Pull the page down to sync. Belongs in the "fixed" slot of the page's content. Never remove it before the page: if it
 * is taken away while it is pulled, the page stays stuck.
 */
@Component({
  selector: 'app-pull-to-sync',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher
      slot="fixed"
      pullMin="120"
      pullMax="600"
      [disabled]="!isOffered()"
      (ionRefresh)="sync($event)"
    >
      <ion-refresher-content [pullingIcon]="null" [pullingText]="text()" />
    </ion-refresher>
  `,
  styles: `
    :host {
      display: contents;
    }
    ion-refresher-content {
      white-space: pre-line;
    }
  `,
})
export class PullToSyncComponent {
  readonly isOffered = input.required<boolean>();
  readonly lastSync = input<string>();
  protected readonly text = computed(
    () => `Pull down to refresh.\nLast Synchronised: ${this.lastSync() ?? ''}`,
  );

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly syncService = inject(SyncService);
  private letGo?: () => void;

  constructor() {
    effect(() => {
      if (!this.isOffered()) this.letGo?.();
    });
  }

  protected async sync({ target }: CustomEvent) {
    const isLeft = new Promise<void>((resolve) => (this.letGo = resolve));
    await Promise.race([this.syncService.sync(), isLeft]);
    await (target as HTMLIonRefresherElement).complete();
    this.gaService.trackEvent('Vantelle_SyncPull');
  }
}
