import { Component, input, output } from '@angular/core';
import { FormGroup } from '@angular/forms';

import { YesNoComponent } from '@/components/yes-no/yes-no.component';

/** Asked when a cow comes back from mastitis: is one of her quarters lost for good? */
@Component({
  selector: 'app-three-titter',
  imports: [YesNoComponent],
  template: `
    <app-yes-no
      baseLabel="Mark as a 3 Titter"
      formControlBaseName="threeTitter"
      [formGroup]="form"
      [defaultValue]="defaultValue()"
      (valueUpdated)="answered($event)"
    />
  `,
})
export class ThreeTitterComponent {
  readonly defaultValue = input.required<'Yes' | 'No'>();
  readonly titterUpdated = output<'Yes' | 'No'>();
  protected readonly form = new FormGroup({});

  /** The field reports nothing when it goes; that is no answer. */
  protected answered(answer: string | null) {
    if (answer === 'Yes' || answer === 'No') this.titterUpdated.emit(answer);
  }
}
