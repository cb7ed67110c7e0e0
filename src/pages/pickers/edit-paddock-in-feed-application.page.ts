/*
 * Asks for the type of area grazed, then for an amount in a form that fits the type. Where
 * `measureOf` gives a measure, a number field takes its label and digits; otherwise a chosen type
 * gets the list of fractions. Both inputs end in `grazed()`, and saving closes with the whole
 * `area`.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { areaTypes, fractions, inType, isAreaComplete, measureOf } from '@/features/paddocks/areas';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type AreaGrazed } from '@/records/land/lines';

/** How much of a paddock was grazed. */
@Component({
  selector: 'page-edit-paddock-in-feed-application',
  imports: [FormStepDirective, InputNumericComponent, OptionListComponent, RecordFormComponent],
  template: `
    <app-record-form title="EDIT AREA GRAZED" doneText="Continue" (save)="close(area())">
      <section formStep="Area" [isComplete]="isAreaComplete(area())">
        <h2 class="name">{{ paddockName() }}</h2>
        <app-option-list
          [list]="areaTypes"
          [value]="area().areaType"
          (valueChange)="area.set(inType(area(), $event))"
        />
        @if (measure(); as measure) {
          <app-input-numeric
            [label]="measure.label"
            [maxWholeDigits]="measure.digits"
            [value]="amount()"
            (valueChange)="grazed($event?.toString())"
          />
        } @else if (area().areaType) {
          <app-option-list [list]="fractions" [value]="area().areaGrazed" (valueChange)="grazed($event)" />
        }
      </section>
    </app-record-form>
  `,
})
export class EditPaddockInFeedApplicationPage extends AskedPage<'EditPaddockInFeedApplicationPage'> {
  readonly areaType = input.required<AreaGrazed['areaType']>();
  readonly areaGrazed = input.required<AreaGrazed['areaGrazed']>();
  readonly paddockName = input.required<string>();

  protected readonly areaTypes = areaTypes;
  protected readonly fractions = fractions;
  protected readonly inType = inType;
  protected readonly isAreaComplete = isAreaComplete;

  /**
   * Built from both inputs, so a change to either discards what was entered. Edits must replace
   * the object, not alter it, or the signal won't notify its readers.
   */
  protected readonly area = linkedSignal<AreaGrazed>(() => ({
    areaType: this.areaType(),
    areaGrazed: this.areaGrazed(),
  }));
  /**
   * Depends on the whole area, so choosing another type swaps the input at once.
   */
  protected readonly measure = computed(() => measureOf(this.area()));
  protected readonly amount = computed(() => {
    const { areaGrazed } = this.area();
    // A missing amount becomes null rather than a number. "0" is a non-empty string and so still
    // gives 0, and "2.5" gives 2.5.
    return areaGrazed ? Number(areaGrazed) : null;
  });

  /**
   * Takes strings from both inputs: a typed 12 arrives as "12". A cleared number field arrives as
   * undefined and is stored as a string all the same. The area type is kept.
   */
  protected grazed(areaGrazed: string | undefined) {
    this.area.update((area) => ({ ...area, areaGrazed: areaGrazed ?? '' }));
  }
}
