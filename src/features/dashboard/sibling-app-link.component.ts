/*
 * Shows its content as a button that opens one of two apps and counts the tap under an event name
 * of its own for each.
 */
import { Component, inject, input } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { OpenAppService } from '@/navigation/launch/open-app.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** A link to another of the co-operative's apps. */
@Component({
  selector: 'app-sibling-app-link',
  imports: [IconComponent],
  template: `
    <button class="way" (click)="open()">
      <span><ng-content /></span><app-icon name="out" />
    </button>
  `,
  styles: `
    button {
      text-align: start;
    }
  `,
})
export class SiblingAppLinkComponent {
  /**
   * `open` treats every value but 'kestrow' as the other app, so a third one needs its own branch.
   */
  readonly app = input.required<'kestrow' | 'ostrel'>();
  /**
   * Only passed on to 'kestrow'.
   */
  readonly farmId = input<number>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly openAppService = inject(OpenAppService);

  protected open() {
    if (this.app() === 'kestrow') {
      // Not awaited, so the tap is counted without waiting for the app to open.
      void this.openAppService.openKestrowApp('default', this.farmId());
      this.gaService.trackEvent('PLXMilkKestrowOpen');
    } else {
      void this.openAppService.openOstrelApp('default');
      this.gaService.trackEvent('PLXProsperityOstrelOpen');
    }
  }
}
