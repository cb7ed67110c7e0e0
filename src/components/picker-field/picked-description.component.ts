import { Component, type ElementRef, input, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

import { type OpenChoice } from './open-choice';

/** The second field, there only while the choice needs describing. */
@Component({
  selector: 'app-picked-description',
  imports: [ReactiveFormsModule, AsTypedDirective],
  host: { '[hidden]': '!choice().isDescribed()' },
  template: `
    <label class="field">
      <span class="caption">Description</span>
      <input
        #field
        asTyped
        aria-required="true"
        [maxlength]="maxLength()"
        [formControl]="choice().description"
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
  readonly choice = input.required<OpenChoice>();
  readonly maxLength = input.required<number>();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /** For the page to focus when it comes back from the picker. */
  get element(): HTMLElement {
    return this.field().nativeElement;
  }
}
