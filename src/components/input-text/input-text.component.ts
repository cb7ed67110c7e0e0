import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';

import { TextField } from './text-field';

@Component({
  selector: 'app-input-text',
  imports: [ReactiveFormsModule, AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input asTyped [name]="name()" [maxlength]="maxLength()" [formControl]="control" />
    </label>
  `,
})
export class InputTextComponent extends TextField {}
