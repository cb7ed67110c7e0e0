/*
 * Lets the user pick why a teat salve is used, or describe a reason that is not listed. It shows
 * what the parent passes as `value` and keeps no answer of its own.
 */
import { Component, inject, input, output } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { NavigationService } from '@/navigation/navigation.service';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';

type Reason = Partial<Pick<TeatSalveTreatment, 'reasonForUse' | 'otherReasonForUse'>>;

@Component({
  selector: 'app-teat-salve-reason',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      label="Reason for Use"
      [select]="selectReason"
      [value]="value().reasonForUse?.name"
      (valueChange)="valueChange.emit({ reasonForUse: { name: $event } })"
      [description]="value().otherReasonForUse"
      (descriptionChange)="valueChange.emit({ otherReasonForUse: $event })"
    />
  `,
})
export class TeatSalveReasonComponent {
  readonly value = input.required<Reason>();
  /**
   * Carries only the field that changed. The parent must merge it into its answers, because
   * replacing them would lose the other field.
   */
  readonly valueChange = output<Reason>();

  private readonly navigationService = inject(NavigationService);
  /**
   * An arrow function, because the picker receives it as a plain value and `this` must still be
   * the component.
   */
  protected readonly selectReason = (selectedReason?: string) =>
    this.navigationService.ask('TeatSalveReasonPage', { selectedReason });
}
