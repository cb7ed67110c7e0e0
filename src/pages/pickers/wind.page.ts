/*
 * Asks for the wind and closes with its speed and direction as one object. Two separate inputs
 * seed that object, and each control replaces it as a whole. The direction is asked only when a
 * speed is set and it is not 'None'.
 */
import { Component, input, linkedSignal } from '@angular/core';

import { OptionListComponent } from '@/components/option-list/option-list.component';
import { type FormCounts } from '@/components/record-form/form-counts';
import { FormStepDirective } from '@/components/record-form/form-step.directive';
import { RecordFormComponent } from '@/components/record-form/record-form.component';
import { isWindTold, windSpeeds, withSpeed } from '@/features/sprays/wind';
import { WindDirectionComponent } from '@/features/sprays/wind-direction.component';
import { AskedPage } from '@/navigation/pages/asked-page';
import { type WindDetails } from '@/records/agrichemical-application';

@Component({
  selector: 'page-wind',
  imports: [FormStepDirective, OptionListComponent, RecordFormComponent, WindDirectionComponent],
  template: `
    <app-record-form title="WIND" doneText="Continue" [counts]="counts" (save)="close(wind())">
      <section formStep="Wind" [isComplete]="isWindTold(wind())">
        <app-option-list
          [list]="windSpeeds"
          [value]="wind().speed"
          (valueChange)="wind.set(withSpeed(wind(), $event))"
        />
        @if (wind().speed && wind().speed !== 'None') {
          <app-wind-direction
            [value]="wind().direction"
            (valueChange)="wind.set({ speed: wind().speed, direction: $event })"
          />
        }
      </section>
    </app-record-form>
  `,
})
export class WindPage extends AskedPage<'WindPage'> {
  readonly windSpeed = input<string | null>();
  readonly windDirection = input<string | null>();

  protected readonly counts: FormCounts = { screen: () => 'AddAgrichemical_WindSpeed' };
  protected readonly isWindTold = isWindTold;
  protected readonly windSpeeds = windSpeeds;
  /**
   * A new speed goes through this function together with the current details, so it decides what
   * becomes of the direction. A new direction is simply paired with the present speed in the
   * template.
   */
  protected readonly withSpeed = withSpeed;
  /**
   * Absent inputs become null, so both keys are always present at the start: a speed without a
   * direction gives that speed and null. A change to either input rebuilds the pair and discards
   * what was chosen on the page.
   */
  protected readonly wind = linkedSignal<WindDetails>(() => ({
    speed: this.windSpeed() ?? null,
    direction: this.windDirection() ?? null,
  }));
}
