/*
 * Shows the menus for new records, group by group, and serves as the bottom page of the add flow.
 * TabsService holds the state of that flow: when the page is entered again with the flow
 * completed, it closes itself and then resets the state. The back button doesn't close the page
 * directly but publishes an event that cancels the flow.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { CurrentFarmComponent } from '@/components/current-farm/current-farm.component';
import { MenuComponent } from '@/components/menu/menu.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { EventService } from '@/core/events/event.service';
import { newRecordsMenu } from '@/features/diary/diary-menus';
import { Page } from '@/navigation/pages/page';
import { TabsService } from '@/navigation/tabs.service';

/** The first step of every new record: choosing its kind. */
@Component({
  selector: 'page-record',
  imports: [CurrentFarmComponent, IonContent, MenuComponent, PageHeaderComponent],
  template: `
    <page-header statusBarBackgroundColor="#f3f3f3" statusBarColor="darkText">
      <app-current-farm follows />
    </page-header>
    <ion-content>
      <img src="assets/imgs/record/record-icon.svg" alt="record icon" />
      <h2 tabindex="-1">Add Records:</h2>
      @for (group of groups; track group.text) {
        <h3 class="between">{{ group.text }}</h3>
        <app-menu [entries]="group.entries!" />
      }
    </ion-content>
  `,
  styles: `
    img {
      display: block;
      height: var(--field);
      margin: 0 auto var(--gap-2);
    }
    h2 {
      font-size: var(--text-title);
      font-weight: 700;
      text-align: center;
    }
  `,
})
export class RecordPage extends Page {
  /**
   * The template tracks groups by `text`, so the texts need to be unique, and it asserts that each
   * group has `entries`.
   */
  protected readonly groups = newRecordsMenu;

  private readonly eventService = inject(EventService);
  private readonly tabsService = inject(TabsService);

  /** After the record was saved, this page closes as well. */
  protected override async pageDidEnter() {
    // Entering the page to start a record ends here, because no flow has been completed yet.
    if (!this.tabsService.isAddFlowCompleted()) return;
    // Awaited, so that the completed state is still in place while the page leaves and is reset
    // afterwards.
    await this.leave();
    this.tabsService.cleanupAddFlow();
  }

  /**
   * Leaving is left to the subscribers of the event; true reports that the press was dealt with.
   */
  override overrideBackButton() {
    this.eventService.publish('cancelAddFlow');
    return true;
  }
}
