import { Component, type ElementRef, input, output, viewChild } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

/** Says what is meant by "Other" or "New", and is there only while that is picked. */
@Component({
  selector: 'app-picked-description',
  imports: [AsTypedDirective],
  host: { '[hidden]': '!isAsked()' },
  template: `
    <label class="field">
      <span class="caption">Description</span>
      <input
        #field
        asTyped
        aria-required="true"
        [maxLength]="maxLength()"
        [value]="value() ?? ''"
        (input)="valueChange.emit(field.value)"
      />
    </label>
  `,
  styles: `
    :host {
      display: block;
      margin-top: var(--gap-4);
    }
  `,
})
export class PickedDescriptionComponent {
  readonly isAsked = input.required<boolean>();
  readonly maxLength = input.required<number>();
  readonly value = input<string | null>();
  readonly valueChange = output<string>();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** For the page to focus when it comes back from the picker. */
  get element(): HTMLElement {
    return this.field().nativeElement;
  }
}
