import { Component, computed, inject, input, output } from '@angular/core';

import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';
import { type TreatmentDoseSettings } from '@/records/animal-treatment';

import { dosePlanOf, doseSummary } from './dose-plan';

/** How much each cow gets, and how often. */
@Component({
  selector: 'app-treatment-dose',
  imports: [PickerFieldComponent],
  template: `
    <app-picker-field
      label="Dose"
      [isComplete]="isComplete()"
      [quietTime]="1000"
      [text]="summary()"
      (tapped)="selectDose()"
    />
  `,
})
export class TreatmentDoseComponent {
  readonly value = input.required<TreatmentDoseSettings>();
  readonly isComplete = input(true);
  readonly valueChange = output<TreatmentDoseSettings>();

  private readonly navigationService = inject(NavigationService);
  protected readonly summary = computed(() => doseSummary(this.value()));

  protected async selectDose() {
    const settings = await this.navigationService.ask('TreatmentDosePage', {
      treatmentDoseSettings: dosePlanOf(this.value()),
    });
    if (settings) this.valueChange.emit(settings);
  }
}
