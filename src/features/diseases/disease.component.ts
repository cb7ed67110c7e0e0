import { Component, inject, input, output, viewChild } from '@angular/core';
import { type FormGroup } from '@angular/forms';

import { FormField } from '@/components/form-field/form-field';
import { OpenChoice } from '@/components/picker-field/open-choice';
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
    <app-picker-field label="Disease/Condition" [text]="choice.text()" (opened)="selectDisease()" />
    <app-picked-description [choice]="choice" [maxLength]="otherDiseaseDescriptionMaxLength" />
  `,
})
export class DiseaseComponent extends FormField {
  readonly formGroup = input.required<FormGroup>();
  readonly storedDiseaseName = input<string | null>();
  readonly storedOtherDiseaseDescription = input<string | null>();
  /** The screen that this field stands on, as analytics know it. */
  readonly baseGaView = input.required<ScreenName>();
  readonly diseaseUpdated = output<string>();
  readonly otherDiseaseDescriptionUpdated = output<string | null>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly gaService = inject(FirebaseAnalyticsService);
  private readonly navigationService = inject(NavigationService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly otherDiseaseDescriptionMaxLength = 30;
  protected readonly choice = new OpenChoice('Other');

  protected override onInit() {
    this.choice.start(this.storedDiseaseName(), this.storedOtherDiseaseDescription());
    this.formGroup().setControl('disease', this.choice.name);
    this.formGroup().setControl('otherDiseaseDescription', this.choice.description);
    this.reportChanges(this.choice.name, (name) => this.diseaseUpdated.emit(name));
    this.reportChanges(this.choice.description, (text) => this.otherDiseaseDescriptionUpdated.emit(text));
  }

  protected async selectDisease() {
    this.gaService.trackView(`${this.baseGaView()}_SelectDisease`);
    const name = await this.navigationService.ask('AddDiseasePage', { selectedDisease: this.choice.text() });
    if (!name) return;
    this.choice.take(name);
    if (this.choice.isDescribed()) this.setFocusElement.emit(this.description().element);
  }
}
