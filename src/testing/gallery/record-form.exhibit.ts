/*
 * Shows a form of two steps in its editing state, with the button for removing. The first step is
 * fixed as complete, while the second depends on one field: the number typed there goes into a
 * signal, and the template works out from it whether the step is complete. The remaining fields
 * have fixed values, apart from the date.
 */
import { Component, signal } from '@angular/core';

import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { SelectButton } from '@/components/select-button-list/select-button';
import { SelectButtonListComponent } from '@/components/select-button-list/select-button-list.component';

@Component({
  imports: [
    DateAmPmDisplayComponent,
    FormStepDirective,
    InputNumericComponent,
    PickerFieldComponent,
    RecordFormComponent,
    SelectButtonListComponent,
  ],
  host: { class: 'ion-page' },
  template: `
    <app-record-form title="EDIT TREATMENT" [canRemove]="true">
      <section formStep="Disease" [isComplete]="true">
        <app-picker-field label="Disease/Condition" text="Mastitis" />
      </section>
      <section formStep="Treatment" [isComplete]="meat() !== null">
        <app-picker-field label="Treatment" text="Orbacef" />
        <button class="link">Populate with last treatment</button>
        <app-picker-field label="Treatment Dose" text="2 tubes every 12 Hours for 3 Doses" />
        <app-picker-field label="Milk Withholding" text="6 Milkings (TAD)" />
        <app-input-numeric label="Meat Withholding (Days)" [(value)]="meat" />
        <app-select-button-list label="Administered By" value="Farm" [buttonRows]="people" />
        <app-date-ampm-display label="Treatment Start Date" [(value)]="start" />
      </section>
    </app-record-form>
  `,
})
export class RecordFormExhibit {
  /**
   * Read once, when the exhibit is created, so the date starts at the present moment and does not
   * move on by itself.
   */
  protected readonly start = signal(Date.now());
  /**
   * Null means not filled in, so the second step starts incomplete. The template compares with
   * null, which lets 0 days count as an answer.
   */
  protected readonly meat = signal<number | null>(null);
  /**
   * One row of two buttons; the template's starting value "Farm" has to match one of them.
   */
  protected readonly people = [[new SelectButton('Farm'), new SelectButton('Vet')]];
}
