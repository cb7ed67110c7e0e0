/*
 * Asks for a milk withholding period and its unit and, depending on the answers, for a milking
 * frequency and a 24 hour extension. The answers live together in the `withholding` signal: the
 * template edits them through `fields`, and their values decide which questions show and whether
 * the step is complete. Saving closes the page with the whole object.
 */
import { Component, computed, input, linkedSignal, viewChild } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { fieldsOf } from '@/components/record-form/answers';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';
import { milkingFrequencies, withholdingUnits } from '@/features/herd-treatments/milk-withholding';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type MilkWithholding } from '@/records/herd-treatments/herd-treatment';
import { isWithholdingComplete, withoutUnusedFields } from '@/features/herd-treatments/plan';

@Component({
  selector: 'page-milk-withholding',
  imports: [
    FormStepDirective,
    InputNumericComponent,
    OptionListComponent,
    RecordFormComponent,
    YesNoComponent,
  ],
  template: `
    <app-record-form title="MILK WITHHOLDING" doneText="Continue" (save)="close(withholding())">
      <section formStep="Milk Withholding" [isComplete]="isComplete()">
        <app-input-numeric
          label="Milk Withholding Period"
          maxWholeDigits="3"
          [(value)]="fields.milkingWithholdingPeriod"
        />
        <app-option-list [list]="withholdingUnits" [(value)]="fields.milkingWithholdingType" />
        @if (withholding().milkingWithholdingType === 'Milkings') {
          <app-option-list [list]="milkingFrequencies" [(value)]="fields.milkingFrequency" />
        }
        @if (asksForExtension()) {
          <app-yes-no
            label="Extend Milk WHP by 24 hours"
            [required]="true"
            [showNoButtonOnLeft]="false"
            [(value)]="fields.extendWhpBy24Hrs"
          />
        }
      </section>
    </app-record-form>
  `,
})
export class MilkWithholdingPage extends AskedPage<'MilkWithholdingPage'> {
  readonly milkWithholding = input<MilkWithholding>({});
  readonly showExtendWithholding = input(false);

  /**
   * Finds the field by its component type, which works because the template has a single numeric
   * input. A second one placed before it would be found instead.
   */
  private readonly period = viewChild.required(InputNumericComponent);

  protected readonly withholdingUnits = withholdingUnits;
  protected readonly milkingFrequencies = milkingFrequencies;
  /**
   * A new `milkWithholding` input replaces whatever was entered.
   */
  protected readonly withholding = linkedSignal(() => this.milkWithholding());
  protected readonly fields = fieldsOf(this.withholding, withoutUnusedFields);
  /**
   * Needs both the caller's consent and a period: 3 brings up the question, while 0 or an empty
   * field hides it.
   */
  protected readonly asksForExtension = computed(
    () => this.showExtendWithholding() && !!this.withholding().milkingWithholdingPeriod,
  );
  protected readonly isComplete = computed(() =>
    isWithholdingComplete(this.withholding(), this.showExtendWithholding()),
  );

  protected override pageDidEnter() {
    // The loose comparison covers null and undefined, so a given 0 doesn't draw the focus. It has
    // to wait until the view exists, since a required `viewChild` throws before that.
    if (this.withholding().milkingWithholdingPeriod == null) this.period().setFocus();
  }
}
