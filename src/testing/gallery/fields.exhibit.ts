/*
 * Puts the input fields of the forms under each other in one column, with fixed values, so that
 * their looks can be compared. Several fields come twice, once filled and once empty, or with a
 * short and a long text. Only the on-off field is bound both ways; the others get a starting value
 * and report nothing back to this class.
 */
import { Component, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { AmountComponent } from '@/components/amount/amount.component';
import { AnimalIdComponent } from '@/features/treatments/animal-id/animal-id.component';
import { DateAmPmDisplayComponent } from '@/components/date-ampm-display/date-ampm-display.component';
import { DateTimeDisplayComponent } from '@/components/date-time-display/date-time-display.component';
import { GroupMobNameComponent } from '@/features/mobs/group-mob-name.component';
import { InputNumericComponent } from '@/components/input-numeric/input-numeric.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { InputTextareaComponent } from '@/components/input-textarea/input-textarea.component';
import { NotesComponent } from '@/components/notes/notes.component';
import { OnOffComponent } from '@/components/on-off/on-off.component';
import { noOption, type OptionList } from '@/components/option-list/option-list';
import { OptionListComponent } from '@/components/option-list/option-list.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { SelectButton } from '@/components/select-button-list/select-button';
import { YesNoComponent } from '@/components/yes-no/yes-no.component';

/**
 * Shared by the text area and the second notes field. It has 110 characters, well under their
 * limit of 500, and its line break shows how a field treats text of more than one line.
 */
const notes =
  'Kicks when the cups go on.\nKeep her at the end of the row, and look at the left back quarter tomorrow morning.';

/**
 * Missing values are deliberate states here: the disease field has an empty text, while the
 * finished time and the first notes field get no value at all. The long dose and the name of 45
 * characters, with a limit of 60, show how long texts fit.
 */
@Component({
  imports: [
    AmountComponent,
    AnimalIdComponent,
    DateAmPmDisplayComponent,
    DateTimeDisplayComponent,
    GroupMobNameComponent,
    InputNumericComponent,
    InputTextComponent,
    InputTextareaComponent,
    IonContent,
    NotesComponent,
    OnOffComponent,
    OptionListComponent,
    PickerFieldComponent,
    YesNoComponent,
  ],
  host: { class: 'ion-page' },
  template: `
    <ion-content>
      <div class="form">
        <app-picker-field label="Treatment" text="Orbacef" />
        <app-picker-field label="Disease/Condition" text="" />
        <app-picker-field
          label="Treatment Dose"
          text="2 tubes every 12 Hours for 3 Doses, and then once more for good measure"
        />
        <app-group-mob-name value="Heifers" />
        <app-animal-id />
        <app-input-numeric label="Meat Withholding (Days)" [value]="10" />
        <app-amount label="Amount Applied" [value]="2.5" unit="t" [units]="['kg', 't']" />
        <app-input-text label="Name" value="Creek paddock behind the old wool shed, north" [maxLength]="60" />
        <app-input-textarea label="Notes" [value]="notes" [maxLength]="500" />
        <app-date-ampm-display label="Treatment Start Date" [value]="1798759200000" />
        <app-date-ampm-display label="Date Applied" [value]="1798759200000" [showAmPm]="false" />
        <app-date-time-display label="Milking Started" [value]="1798759200000" />
        <app-date-time-display label="Milking Finished" />
        <app-yes-no label="Extend Milk WHP by 24 hours" value="Yes" />
        <app-option-list [list]="units" value="ml" />
        <app-option-list [list]="outcomes" value="Other" />
        <app-on-off label="Monthly Hygiene Check" [(value)]="isOn" />
        <app-notes maxLength="500" />
        <app-notes maxLength="500" [value]="notes" />
      </div>
    </ion-content>
  `,
})
export class FieldsExhibit {
  /**
   * A template reads members of its class, not constants of the module, hence this second name.
   */
  protected readonly notes = notes;
  /**
   * A signal, because the two-way binding in the template writes the new state back into it.
   */
  protected readonly isOn = signal(true);
  /**
   * The last button carries a value of its own, "tube", beside the text "Tube(s)". The noOption
   * after it brings the second row to four places, like the first.
   */
  protected readonly units: OptionList = {
    label: 'Dose Unit',
    rows: [
      ['bag', 'cap', 'gram', 'mg'],
      ['ml', 'tab', new SelectButton('Tube(s)', 'tube'), noOption],
    ],
  };
  /**
   * Rows may differ in length, here one and three. The template starts on "Other", the last place
   * of the second row.
   */
  protected readonly outcomes: OptionList = {
    label: 'Outcome',
    rows: [['Died'], ['Sold', 'Treatment Added', 'Other']],
    otherLabel: 'What happened?',
  };
}
