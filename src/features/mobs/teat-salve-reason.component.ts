import { Component, inject, input, output, viewChild } from '@angular/core';

import { FormField } from '@/components/form-field/form-field';
import { OpenChoice } from '@/components/picker-field/open-choice';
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
    <app-picker-field label="Reason for Use" [text]="choice.text()" (opened)="selectReason()" />
    <app-picked-description [choice]="choice" [maxLength]="30" />
  `,
})
export class TeatSalveReasonComponent extends FormField {
  readonly stored = input.required<Reason>();
  readonly updated = output<Reason>();
  /** Where the page should put the cursor when it comes back from the picker. */
  readonly setFocusElement = output<HTMLElement>();

  private readonly navigationService = inject(NavigationService);
  private readonly description = viewChild.required(PickedDescriptionComponent);
  protected readonly choice = new OpenChoice('Other');

  protected override onInit() {
    this.choice.start(this.stored().reasonForUse?.name, this.stored().otherReasonForUse);
    this.reportChanges(this.choice.description, (text) =>
      this.updated.emit({ otherReasonForUse: text ?? '' }),
    );
  }

  protected async selectReason() {
    const selectedReason = this.choice.text();
    const name = await this.navigationService.ask('TeatSalveReasonPage', { selectedReason });
    if (!name) return;
    this.choice.take(name);
    this.updated.emit({ reasonForUse: { name } });
    if (this.choice.isDescribed()) this.setFocusElement.emit(this.description().element);
  }
}
