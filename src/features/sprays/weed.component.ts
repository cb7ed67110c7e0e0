import { Component, inject, input, output, viewChild } from '@angular/core';

import { FormField } from '@/components/form-field/form-field';
import { OpenChoice } from '@/components/picker-field/open-choice';
import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { named } from '@/core/lists/named';
import { NavigationService } from '@/navigation/navigation.service';
import { type AgrichemicalApplicationV2, type Plant } from '@/records/agrichemical-application';
import { KeyService } from '@/records/key.service';
import { live } from '@/server/farm-data/live';
import { SessionStorageService } from '@/server/storage/session-storage.service';

type Weed = Partial<Pick<AgrichemicalApplicationV2, 'plant' | 'otherPlantDetail'>>;

/** What was sprayed, out of the co-operative's list. */
@Component({
  selector: 'app-weed',
  imports: [PickedDescriptionComponent, PickerFieldComponent],
  template: `
    <app-picker-field label="Weed / Reason for Spraying" [text]="choice.text()" (opened)="selectWeed()" />
    <app-picked-description [choice]="choice" [maxLength]="30" />
  `,
})
export class WeedComponent extends FormField {
  readonly stored = input.required<Weed>();
  readonly updated = output<Weed>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly keyService = inject(KeyService);
  private readonly navigationService = inject(NavigationService);
  private readonly sessionStorageService = inject(SessionStorageService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly choice = new OpenChoice('Other');
  private readonly plants = live({
    load: () => this.sessionStorageService.loadValue<Plant[]>(this.keyService.getPlantsKey(), []),
    isOfNoFarm: true,
  });

  protected override onInit() {
    this.choice.start(this.stored().plant?.name, this.stored().otherPlantDetail);
    this.reportChanges(this.choice.description, (text) =>
      this.updated.emit({ otherPlantDetail: text ?? '' }),
    );
  }

  protected async selectWeed() {
    const name = await this.navigationService.ask('AddItemPage', {
      title: 'SELECT WEED',
      items: named(this.plants()).map(({ name }) => name),
      selectedItem: this.choice.text(),
    });
    if (!name) return;
    this.choice.take(name);
    this.updated.emit({ plant: { name } });
    if (this.choice.isDescribed()) this.setFocusElement.emit(this.description().element);
  }
}
