/*
 * Lets the user choose the current farm from a list of radio rows. The farms are loaded once, when
 * the page loads, along with the current one, which gets the tick. A choice is stored first, then
 * the page closes, and the rest of the app learns of it through an event.
 */
import { Component, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { type Farms, loadFarms } from '@/components/farm-selector/farms';
import { IconComponent } from '@/components/icon/icon.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { EventService } from '@/core/events/event.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type FarmSummary } from '@/records/farm-summary';
import { FarmService } from '@/server/farm/farm.service';

@Component({
  selector: 'page-farm-selector',
  imports: [IonContent, IconComponent, PageHeaderComponent],
  template: `
    <page-header navigationMode="back" statusBarColor="darkText">
      SELECT FARM
    </page-header>
    <ion-content>
      <div class="rows" role="radiogroup" aria-label="Farm">
        @for (farm of farms()?.all; track farm.id) {
          @let selected = farm.id === farms()?.current?.id;
          <button class="row low" role="radio" [attr.aria-checked]="selected" (click)="selectFarm(farm)">
            <span class="tick" [class.on]="selected"><app-icon name="check" /></span>
            <span>{{ farmService.formatFarm(farm) }}</span>
          </button>
        }
      </div>
    </ion-content>
  `,
})
export class FarmSelectorPage extends HiddenTabsBasePage {
  /**
   * Undefined while loading, when the template shows no rows.
   */
  protected readonly farms = signal<Farms | undefined>(undefined);
  protected readonly farmService = inject(FarmService);
  private readonly eventService = inject(EventService);
  private readonly navigationStack = inject(NavigationStack);

  protected override async pageDidLoad() {
    this.farms.set(await loadFarms(this.farmService));
  }

  /**
   * The order matters: if storing the farm fails, the page stays open and nothing is published.
   * Subscribers hear of the new farm once it is stored and the selector has been popped, so they
   * don't act while it is still on top.
   */
  protected async selectFarm(farm: FarmSummary) {
    await this.farmService.saveCurrentFarmSummary(farm);
    await this.navigationStack.pop();
    this.eventService.publishFarmSelected('FarmSelectorPage', farm);
  }
}
