/*
 * Lets the user pick the current farm from a list. The farms are loaded once when the page loads,
 * and a computed signal turns them into options for the picker.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { type Farms, loadFarms } from '@/components/farm-selector/farms';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { EventService } from '@/core/events/event.service';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';
import { type FarmSummary } from '@/records/farm-summary';
import { FarmService } from '@/server/farm-data/farm.service';

@Component({
  selector: 'page-farm-selector',
  imports: [PickerPageComponent],
  template: `<app-picker-page title="SELECT FARM" [groups]="groups()" (picked)="selectFarm($event)" />`,
})
export class FarmSelectorPage extends HiddenTabsBasePage {
  private readonly farms = signal<Farms | undefined>(undefined);
  private readonly farmService = inject(FarmService);
  private readonly eventService = inject(EventService);

  protected readonly groups = computed(() => {
    // Until loadFarms has resolved the signal is undefined; `all` is then an empty list and the
    // picker gets one group without options. Without a current farm no option is marked as chosen.
    const { all = [], current } = this.farms() ?? {};
    const options = all.map((farm) => ({
      name: this.farmService.formatFarm(farm),
      picked: farm,
      isChosen: farm.id === current?.id,
    }));
    return [{ options }];
  });

  protected override async pageDidLoad() {
    this.farms.set(await loadFarms(this.farmService));
  }

  protected async selectFarm(farm: FarmSummary) {
    // The order matters: the event goes out last, so its listeners run when the farm is saved and
    // this page has been left.
    await this.farmService.saveCurrentFarmSummary(farm);
    await this.leave();
    this.eventService.publish('farmSelector:selected', farm);
  }
}
