/*
 * Lets the user record what a spray is for, either by picking a plant name from a list or by
 * describing it. The parent owns the answer: it comes in as one value, and a change goes out with
 * just the edited property, so the parent has to merge it into what it already holds.
 */
import { Component, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { named } from '@/core/lists/named';
import { NavigationService } from '@/navigation/navigation.service';
import { type AgrichemicalApplicationV2, type Plant } from '@/records/agrichemical-application';
import { feedKeys } from '@/records/feed-keys';
import { live } from '@/server/farm-data/live';
import { SessionStorageService } from '@/server/storage/session-storage.service';

type Weed = Partial<Pick<AgrichemicalApplicationV2, 'plant' | 'otherPlantDetail'>>;

/** The weed, from the co-operative's list. */
@Component({
  selector: 'app-weed',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      label="Weed / Reason for Spraying"
      [select]="selectWeed"
      [value]="value().plant?.name"
      (valueChange)="valueChange.emit({ plant: { name: $event } })"
      [description]="value().otherPlantDetail"
      (descriptionChange)="valueChange.emit({ otherPlantDetail: $event })"
    />
  `,
})
export class WeedComponent {
  readonly value = input.required<Weed>();
  readonly valueChange = output<Weed>();

  private readonly navigationService = inject(NavigationService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly plants = live({
    load: () => this.sessionStorageService.loadValue<Plant[]>(feedKeys.TORV_PLANTS, []),
    isSharedByFarms: true,
  });

  /**
   * An arrow function keeps `this` bound when the picker calls it through its input. The plants
   * are read at the time of the call, so a list that arrived after the component was created is
   * offered too.
   */
  protected readonly selectWeed = (selectedItem?: string) =>
    this.navigationService.ask('AddItemPage', {
      title: 'SELECT WEED',
      items: named(this.plants()).map(({ name }) => name),
      selectedItem,
    });
}
