import { Component, computed, inject, input } from '@angular/core';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

import { SyncService } from './sync.service';

/** Lets a thumb pull the page down for news. It stands in the "fixed" slot of the page's content. */
@Component({
  selector: 'app-pull-to-sync',
  imports: [IonRefresher, IonRefresherContent],
  template: `
    <ion-refresher slot="fixed" pullMin="120" pullMax="600" (ionRefresh)="sync($event)">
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
  readonly lastSync = input<string>();
  protected readonly text = computed(
    () => `Pull down to refresh.\nLast Synchronised: ${this.lastSync() ?? ''}`,
  );

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly syncService = inject(SyncService);

  protected async sync({ target }: CustomEvent) {
    await this.syncService.sync();
    await (target as HTMLIonRefresherElement).complete();
    this.gaService.trackEvent('Vantelle_SyncPull');
  }
}
