/*
 * Asks for one number, the coverage of a paddock, and publishes it as an event instead of saving
 * it. The opener passes in the line's GUID, its present coverage and the texts to show. The edited
 * value lives in `covered` until Continue sends it out with the GUID and closes the page.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { EventService } from '@/core/events/event.service';
import { isCoverage } from '@/features/paddocks/areas';
import { HiddenTabsBasePage } from '@/navigation/pages/hidden-tabs-base-page';

/** How much of one paddock was covered. The answer goes to whoever holds the line. */
@Component({
  selector: 'page-edit-paddock-in-application',
  imports: [FormStepDirective, InputNumericComponent, RecordFormComponent],
  template: `
    <app-record-form title="EDIT COVERAGE" doneText="Continue" (save)="onContinue()">
      <section formStep="Coverage" [isComplete]="isCoverage(covered())">
        <h2 class="name">{{ paddockName() }}</h2>
        <app-input-numeric
          name="paddockCovered"
          maxWholeDigits="3"
          [label]="paddockCoveredLabel()"
          [formGroup]="form"
          [storedValue]="covered()"
          (valueUpdated)="covered.set($event)"
        />
      </section>
    </app-record-form>
  `,
})
export class EditPaddockInApplicationPage extends HiddenTabsBasePage {
  /**
   * Sent back unchanged with the answer, so that the subscriber can tell which line it belongs to.
   */
  readonly paddockInApplicationExternalGUID = input.required<string>();
  readonly paddockCovered = input<number>();
  readonly paddockCoveredLabel = input('Fert/Effluent Coverage %');
  readonly paddockName = input.required<string>();

  private readonly eventService = inject(EventService);
  protected readonly form = new FormGroup({});
  /**
   * Starts from the stored coverage and can then be edited. A stored 0 stays 0, while a missing
   * value becomes null, the form's sign for no number.
   */
  protected readonly covered = linkedSignal<number | null>(() => this.paddockCovered() ?? null);
  /**
   * Templates can reach class members but not imports, hence this field.
   */
  protected readonly isCoverage = isCoverage;

  /**
   * The `!` relies on the form emitting `save` only once `isCoverage` has accepted the number.
   */
  protected onContinue() {
    this.eventService.publish('paddockCoverage:updated', {
      paddockInApplicationExternalGUID: this.paddockInApplicationExternalGUID(),
      paddockCovered: this.covered()!,
    });
    void this.leave();
  }
}
