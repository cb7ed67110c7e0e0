/*
 * Lists the paddocks in one section, ordered by the user's preferences, with the controls for that
 * order above it. The preferences and the paddock summaries load separately and meet in
 * `sections`. Both ways back, the page's cancel and the overridden back button, run through one
 * method that can end the add flow.
 */
import { Component, computed, inject } from '@angular/core';

import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { EventService } from '@/core/events/event.service';
import { paddockSection } from '@/features/paddocks/paddock-list';
import { PaddockSortPreferencesComponent } from '@/features/paddocks/paddock-sort-preferences.component';
import { paddocks } from '@/features/paddocks/screens';
import { UserPreferencesService } from '@/features/paddocks/user-preferences.service';
import { Page } from '@/navigation/pages/page';
import { TabsService } from '@/navigation/tabs.service';
import { paddockSummaries, summarisedLists } from '@/features/land/paddock-summaries';
import { live } from '@/server/farm-data/live';

@Component({
  selector: 'page-paddocks-list',
  imports: [ListPageComponent, PaddockSortPreferencesComponent, RecordSectionsComponent],
  template: `
    <app-list-page title="PADDOCKS" screenName="PaddocksList" [customCancelMethod]="checkAndCancelAddFlow">
      @if (order(); as order) {
        <app-paddock-sort-preferences aboveList [preferences]="order" />
      }
      <app-record-sections [sections]="sections()" [of]="paddocks" />
      <p class="note">
        Tap the big blue add button at the bottom of the screen to add paddocks. Once added you can record
        grazing and any land applications against them.
      </p>
    </app-list-page>
  `,
})
export class PaddocksListPage extends Page {
  protected readonly paddocks = paddocks;
  private readonly userPreferencesService = inject(UserPreferencesService);
  /**
   * The loader takes no farm, in keeping with `isSharedByFarms`. The template shows the sort
   * controls only once there is a value.
   */
  protected readonly order = live({
    load: () => this.userPreferencesService.loadPaddockSortPreferences(),
    topics: ['paddockSortPreferences:updated'],
    isSharedByFarms: true,
  });
  private readonly summaries = live(summarisedLists, paddockSummaries);
  protected readonly sections = computed(() => {
    const [summaries, order] = [this.summaries(), this.order()];
    // Until both sources have a value this gives no array at all, which differs from a loaded
    // section without paddocks.
    return summaries && order && [paddockSection(summaries, order)];
  });

  private readonly eventService = inject(EventService);
  private readonly tabsService = inject(TabsService);

  /**
   * Returns true when the add flow was cancelled here, false when nothing was done.
   */
  override overrideBackButton() {
    return this.checkAndCancelAddFlow();
  }

  /** After adding paddocks, the back button leads to where the record button was tapped. */
  protected readonly checkAndCancelAddFlow = () => {
    // Both must hold: a completed add flow and the diary tab as the current one. The arrow
    // function keeps `this`, since the template hands it over uncalled.
    const hasAdded = this.tabsService.isAddFlowCompleted() && this.tabsService.isCurrentTabDiaryTab();
    if (hasAdded) this.eventService.publish('cancelAddFlow');
    return hasAdded;
  };
}
