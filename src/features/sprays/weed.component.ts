import { Component, computed, inject, input, output, viewChild } from '@angular/core';

import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { named } from '@/core/lists/named';
import { NavigationService } from '@/navigation/navigation.service';
import { type AgrichemicalApplicationV2, type Plant } from '@/records/agrichemical-application';
import { feedKeys } from '@/records/feed-keys';
import { live } from '@/server/farm-data/live';
import { SessionStorageService } from '@/server/storage/session-storage.service';

type Weed = Partial<Pick<AgrichemicalApplicationV2, 'plant' | 'otherPlantDetail'>>;

/** What was sprayed, out of the co-operative's list. */
@Component({
  selector: 'app-weed',
  imports: [PickedDescriptionComponent, PickerFieldComponent],
  template: `
    <app-picker-field label="Weed / Reason for Spraying" [text]="name()" (opened)="selectWeed()" />
    <app-picked-description
      [isAsked]="name() === 'Other'"
      [maxLength]="30"
      [value]="value().otherPlantDetail"
      (valueChange)="valueChange.emit({ otherPlantDetail: $event })"
    />
  `,
})
export class WeedComponent {
  readonly value = input.required<Weed>();
  readonly valueChange = output<Weed>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly navigationService = inject(NavigationService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly name = computed(() => this.value().plant?.name);
  private readonly plants = live({
    load: () => this.sessionStorageService.loadValue<Plant[]>(feedKeys.TORV_PLANTS, []),
    isOfNoFarm: true,
  });

  protected async selectWeed() {
    const name = await this.navigationService.ask('AddItemPage', {
      title: 'SELECT WEED',
      items: named(this.plants()).map(({ name }) => name),
      selectedItem: this.name() ?? undefined,
    });
    if (!name) return;
    const isSame = name === this.name();
    this.valueChange.emit({ plant: { name }, ...(!isSame && { otherPlantDetail: '' }) });
    if (name === 'Other') this.setFocusElement.emit(this.description().element);
  }
}
