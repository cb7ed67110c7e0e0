/*
 * Shows the given items as one group and publishes the picked one under an event name that the
 * opening page supplies, then leaves. The page keeps nothing itself: title, items, selection and
 * event name all come in as inputs.
 */
import { Component, computed, inject, input } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { EventService } from '@/core/events/event.service';
import type { PageParameters } from '@/navigation/page-names';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/**
 * The inputs take their types from the page's entry in `PageParameters`, so a parameter renamed
 * there no longer compiles here.
 */
type Parameters = PageParameters['AddItemPage'];

/** One choice among a few. The answer travels as an event, before the page that asked is seen again. */
@Component({
  selector: 'page-add-item',
  imports: [PickerPageComponent],
  template: `<app-picker-page [title]="title()" [groups]="groups()" (picked)="selectItem($event)" />`,
})
export class AddItemPage extends HiddenTabsBasePage {
  readonly title = input.required<Parameters['title']>();
  readonly items = input.required<Parameters['items']>();
  readonly selectedItem = input<Parameters['selectedItem']>();
  readonly selectItemEvent = input.required<Parameters['selectItemEvent']>();
  readonly type = input<Parameters['type']>();

  protected readonly groups = computed(() => [{ options: entries(this.items(), this.selectedItem()) }]);
  private readonly eventService = inject(EventService);
  private readonly gaService = inject(FirebaseAnalyticsService);

  /**
   * Only the choice of a sort order for paddocks is counted as a view. With another type, or none,
   * nothing is tracked.
   */
  protected override pageDidEnter() {
    if (this.type() === 'paddocksSort') {
      this.gaService.trackView('PaddocksSortCriteria');
    }
  }

  protected selectItem(item: string) {
    this.eventService.publish(this.selectItemEvent(), item);
    void this.leave();
  }
}
