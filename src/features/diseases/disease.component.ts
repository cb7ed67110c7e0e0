import { Component, inject, input, output, viewChild } from '@angular/core';

import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

/** What ails an animal. */
@Component({
  selector: 'app-disease',
  imports: [PickedDescriptionComponent, PickerFieldComponent],
  template: `
    <app-picker-field label="Disease/Condition" [text]="value()" (opened)="selectDisease()" />
    <app-picked-description
      [isAsked]="value() === 'Other'"
      [maxLength]="otherDiseaseDescriptionMaxLength"
      [value]="description()"
      (valueChange)="descriptionChange.emit($event)"
    />
  `,
})
export class DiseaseComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  /** What "Other" means. It goes with that answer. */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();
  /** The screen that this field stands on, as analytics know it. */
  readonly baseGaView = input.required<ScreenName>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly descriptionField = viewChild.required(PickedDescriptionComponent);
  protected readonly otherDiseaseDescriptionMaxLength = 30;

  protected async selectDisease() {
    this.gaService.trackView(`${this.baseGaView()}_SelectDisease`);
    const selectedDisease = this.value() ?? undefined;
    const name = await this.navigationService.ask('AddDiseasePage', { selectedDisease });
    if (!name) return;
    if (name !== this.value()) this.descriptionChange.emit('');
    this.valueChange.emit(name);
    if (name === 'Other') this.setFocusElement.emit(this.descriptionField().element);
  }
}
