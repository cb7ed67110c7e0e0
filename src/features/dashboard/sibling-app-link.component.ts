import { Component, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { GlobalsService } from '@/core/analytics/globals.service';
import { OpenAppService } from '@/navigation/launch/open-app.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** Leads to another of the co-operative's apps, which tells more. */
@Component({
  selector: 'app-sibling-app-link',
  imports: [IconComponent],
  template: ` <button class="way" (click)="open()"><ng-content /><app-icon name="out" /></button> `,
})
export class SiblingAppLinkComponent {
  readonly app = input.required<'kestrow' | 'ostrel'>();
  readonly farmId = input<number>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly globalsService = inject(GlobalsService);
  private readonly openAppService = inject(OpenAppService);

  protected open() {
    if (this.app() === 'kestrow') {
      void this.openAppService.openKestrowApp('default', this.farmId());
      this.gaService.trackEvent(this.globalsService.GA_EVENT_PLX_MILK_KESTROW);
    } else {
      void this.openAppService.openOstrelApp('default');
      this.gaService.trackEvent(this.globalsService.GA_EVENT_PLX_PROSPERITY_OSTREL);
    }
  }
}
