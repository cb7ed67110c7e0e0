import { Component, computed, inject, input, output } from '@angular/core';

import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';
import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';

import { milkWithholdingOf, withholdingSummary } from './milk-withholding';

@Component({
  selector: 'app-milk-withholding',
  imports: [PickerFieldComponent],
  template: `
    <app-picker-field
      label="Milk Withholding"
      [isComplete]="isComplete()"
      [quietTime]="1000"
      [text]="summary()"
      (tapped)="selectWithholding()"
    />
  `,
})
export class MilkWithholdingComponent {
  readonly value = input.required<MilkWithholding>();
  readonly isComplete = input(true);
  readonly valueChange = output<MilkWithholding>();
  /** Also asks whether the period is extended by a day. */
  readonly showExtendWithholding = input(false);

  private readonly navigationService = inject(NavigationService);
  protected readonly summary = computed(() => withholdingSummary(this.value()));

  protected async selectWithholding() {
    const withholding = await this.navigationService.ask('MilkWithholdingPage', {
      milkWithholding: milkWithholdingOf(this.value()),
      showExtendWithholding: this.showExtendWithholding(),
    });
    if (withholding) this.valueChange.emit(withholding);
  }
}
