/*
 * Asks for the coverage of one paddock and closes with the number entered. The field starts from
 * the value passed in, and `isCoverage` decides whether the step is complete.
 */
import { Component, input, linkedSignal } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { isCoverage } from '@/features/paddocks/areas';
import { AskedPage } from '@/navigation/pages/asked-page';

/** How much of a paddock was covered. */
@Component({
  selector: 'page-edit-paddock-in-application',
  imports: [FormStepDirective, InputNumericComponent, RecordFormComponent],
  template: `
    <app-record-form title="EDIT COVERAGE" doneText="Continue" (save)="close(covered()!)">
      <section formStep="Coverage" [isComplete]="isCoverage(covered())">
        <h2 class="name">{{ paddockName() }}</h2>
        <app-input-numeric maxWholeDigits="3" [label]="paddockCoveredLabel()" [(value)]="covered" />
      </section>
    </app-record-form>
  `,
})
export class EditPaddockInApplicationPage extends AskedPage<'EditPaddockInApplicationPage'> {
  readonly paddockCovered = input<number>();
  readonly paddockCoveredLabel = input('Fert/Effluent Coverage %');
  readonly paddockName = input.required<string>();

  /**
   * Can be edited, but starts over when `paddockCovered` changes. A given 0 stays 0; only a
   * missing value becomes null.
   */
  protected readonly covered = linkedSignal<number | null>(() => this.paddockCovered() ?? null);
  /**
   * The template closes with `covered()!`, which relies on an incomplete step not being saved.
   */
  protected readonly isCoverage = isCoverage;
}
