import { Component, computed, input, type OnDestroy, output } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { FormField } from '@/components/form-field/form-field';
import { valueOf } from '@/components/form-field/form-signals';
import { needDescription } from '@/components/form-field/need-description';

import { type SelectButton } from './select-button';

/** One answer among a few, with a description when the answer is "Other". */
@Component({
  selector: 'app-select-button-list',
  imports: [ReactiveFormsModule, ChoiceRowComponent, AsTypedDirective],
  host: { role: 'group', '[attr.aria-label]': 'heard()' },
  template: `
    @if (baseLabel()) {
      <span class="label" aria-hidden="true">{{ baseLabel() }}</span>
    }
    @for (row of buttonRows(); track $index) {
      <app-choice-row [options]="row" [value]="answer()" (chosen)="onSelectionChange($event)" />
    }
    @if (answer() === 'Other') {
      <label class="field">
        <span class="caption">{{ otherDescriptionLabel() }}</span>
        <input
          #description
          asTyped
          aria-required="true"
          [formControl]="otherDescription"
          [maxlength]="otherDescriptionMaxLength"
          (input)="otherDescriptionUpdated.emit(description.value)"
        />
      </label>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-2);
    }
    .label {
      margin: 0;
    }
  `,
})
export class SelectButtonListComponent extends FormField implements OnDestroy {
  readonly formGroup = input.required<FormGroup>();
  readonly formControlBaseName = input<string>();
  readonly buttonRows = input.required<SelectButton[][]>();
  readonly baseLabel = input<string>();
  readonly defaultValue = input<string | null>();
  readonly required = input(false);
  readonly otherDescriptionLabel = input<string>();
  readonly valueUpdated = output<string | null>();
  readonly otherDescriptionUpdated = output<string | null>();

  /** What a field would say by itself has to be in the name of a group. */
  protected readonly heard = computed(() =>
    [this.baseLabel(), this.required() && 'required'].filter(Boolean).join(', '),
  );
  protected readonly otherDescriptionMaxLength = 25;
  private readonly mainControl = new FormControl('', { nonNullable: true });
  protected readonly otherDescription = new FormControl<string | null>('');
  private readonly localFormGroup = new FormGroup({
    mainControl: this.mainControl,
    otherDescription: this.otherDescription,
  });
  protected readonly answer = valueOf(this.mainControl);

  protected override onInit() {
    const name = this.formControlBaseName();
    if (!name) throw new Error('SelectButtonListComponent: required property formControlBaseName not set');
    if (this.required()) this.mainControl.setValidators(Validators.required);
    this.mainControl.updateValueAndValidity();
    this.formGroup().setControl(name, this.localFormGroup);
    const chosen = this.defaultValue();
    if (chosen) this.onSelectionChange(chosen);
  }

  protected onSelectionChange(value: string) {
    this.mainControl.setValue(value);
    needDescription(this.otherDescription, value === 'Other');
    this.valueUpdated.emit(value);
  }

  /** A list that leaves the screen takes its answer back, and no longer counts for the page's form. */
  ngOnDestroy() {
    this.valueUpdated.emit(null);
    this.otherDescriptionUpdated.emit(null);
    const name = this.formControlBaseName();
    if (name && this.formGroup().controls[name] === this.localFormGroup) this.formGroup().removeControl(name);
  }
}
