/*
 * Shows a name that the page can bind both ways and fills it from the user's settings as long as
 * it is empty. Settings load in the background, so the field can be used before they arrive.
 */
import { Component, inject, input, model } from '@angular/core';

import { AsTypedDirective } from '@/components/form-field/as-typed.directive';
import { SettingsService } from '@/server/settings/settings.service';

const maxLength = 25;

/** Who did something: the user, unless another name is typed. */
@Component({
  selector: 'app-by-whom',
  imports: [AsTypedDirective],
  template: `
    <label class="field">
      <span class="caption">{{ label() }}</span>
      <input
        #field
        asTyped
        aria-required="true"
        [maxLength]="maxLength"
        [value]="value()"
        (input)="value.set(field.value)"
      />
    </label>
  `,
})
export class ByWhomComponent {
  readonly label = input.required<string>();
  readonly value = model('');
  protected readonly maxLength = maxLength;

  constructor() {
    // A name that is there by the time the settings arrive wins over the stored one. The stored
    // name is cut here because an input's maximum length doesn't shorten values set by code;
    // without a name the field stays empty.
    void inject(SettingsService)
      .loadSettings()
      .then((settings) => this.value.update((typed) => typed || (settings?.name?.slice(0, maxLength) ?? '')));
  }
}
