/*
 * Offers a field for a disease with room for the user's own description. It keeps no state: value
 * and description come in from the parent and each change goes straight back out, so the parent
 * must store it for the field to show it. Choosing a disease takes place on a page of its own, and
 * opening that page is counted as a view.
 */
import { Component, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { type ScreenName } from '@/core/analytics/analytics-names';
import { NavigationService } from '@/navigation/navigation.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';

@Component({
  selector: 'app-disease',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      label="Disease/Condition"
      [select]="selectDisease"
      [value]="value()"
      (valueChange)="valueChange.emit($event)"
      [description]="description()"
      (descriptionChange)="descriptionChange.emit($event)"
    />
  `,
})
export class DiseaseComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  /** The disease in the user's own words, if the value is "Other". */
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();
  /** The analytics name of the screen with this field. */
  readonly baseGaView = input.required<ScreenName>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);

  /**
   * An arrow function, because the template hands it to the picker as a value and it must keep its
   * `this`. The screen name is read at the call, when the required input is set: on a screen "X"
   * the view is "X_SelectDisease".
   */
  protected readonly selectDisease = (selectedDisease?: string) => {
    this.gaService.trackView(`${this.baseGaView()}_SelectDisease`);
    return this.navigationService.ask('AddDiseasePage', { selectedDisease });
  };
}
