import { Component, computed, type ElementRef, input, output, viewChild } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { cursor } from '@/components/form-field/cursor';
import { isCorrected } from '@/core/texts/corrected';

import { PickerFieldComponent } from './picker-field.component';

/** A picker field that asks for a description when the answer is "Other". */
@Component({
  selector: 'app-described-picker',
  imports: [AsTypedDirective, PickerFieldComponent],
  template: `
    <app-picker-field [label]="label()" [text]="shown()" [required]="required()" (tapped)="pick()" />
    <label class="field" [hidden]="!isDescribed()">
      <span class="caption">Description</span>
      <input
        #field
        asTyped
        aria-required="true"
        [maxLength]="maxLength()"
        [value]="description() ?? ''"
        (input)="descriptionChange.emit(field.value)"
        (focus)="described ||= field.value.trim()"
        (blur)="finish(field.value.trim())"
      />
    </label>
  `,
  styles: `
    label {
      margin-top: var(--gap-4);
    }
  `,
})
export class DescribedPickerComponent {
  readonly label = input.required<string>();
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  /** Shown in place of the value. */
  readonly text = input<string | null>();
  readonly required = input(true);
  /** Opens the picker with the current choice. Returns the new one, `""` for none, `undefined` if it was left. */
  readonly select = input.required<(chosen?: string) => Promise<string | undefined>>();
  /** The answer that needs a description. */
  readonly other = input('Other');
  readonly description = input<string | null>();
  readonly descriptionChange = output<string>();
  /** With another description, "Other" is another answer. That is reported when the field is left. */
  readonly redescribed = output<{ before: string; description: string }>();
  readonly maxLength = input(30);

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /** The description that is being changed: an empty one is only half typed. */
  protected described = '';
  private readonly moveCursor = cursor();
  protected readonly shown = computed(() => this.text() ?? this.value() ?? undefined);
  protected readonly isDescribed = computed(() => this.value() === this.other());

  protected finish(description: string) {
    if (!description) return;
    const before = this.described;
    this.described = '';
    if (before && !isCorrected(before, description)) this.redescribed.emit({ before, description });
  }

  protected async pick() {
    const picked = await this.select()(this.shown());
    if (picked === undefined) return;
    const isSame = picked === this.value();
    this.valueChange.emit(picked);
    if (!isSame) this.descriptionChange.emit('');
    if (picked === this.other()) this.moveCursor(this.field().nativeElement);
    this.described = '';
  }
}
