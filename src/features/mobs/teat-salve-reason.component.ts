import { Component, computed, inject, input, output, viewChild } from '@angular/core';

import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';
import { type TeatSalveTreatment } from '@/records/teat-salve-treatment';

type Reason = Partial<Pick<TeatSalveTreatment, 'reasonForUse' | 'otherReasonForUse'>>;

/** Why a mob's teats are sprayed or salved. */
@Component({
  selector: 'app-teat-salve-reason',
  imports: [PickedDescriptionComponent, PickerFieldComponent],
  template: `
    <app-picker-field label="Reason for Use" [text]="name()" (opened)="selectReason()" />
    <app-picked-description
      [isAsked]="name() === 'Other'"
      [maxLength]="30"
      [value]="value().otherReasonForUse"
      (valueChange)="valueChange.emit({ otherReasonForUse: $event })"
    />
  `,
})
export class TeatSalveReasonComponent {
  readonly value = input.required<Reason>();
  readonly valueChange = output<Reason>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly navigationService = inject(NavigationService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly name = computed(() => this.value().reasonForUse?.name);

  protected async selectReason() {
    const selectedReason = this.name() ?? undefined;
    const name = await this.navigationService.ask('TeatSalveReasonPage', { selectedReason });
    if (!name) return;
    const isSame = name === this.name();
    this.valueChange.emit({ reasonForUse: { name }, ...(!isSame && { otherReasonForUse: '' }) });
    if (name === 'Other') this.setFocusElement.emit(this.description().element);
  }
}
