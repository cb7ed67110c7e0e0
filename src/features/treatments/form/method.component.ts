import { Component, inject, input, output } from '@angular/core';

import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';

import { methods } from './dose-plan';

/** How a drug is given. */
@Component({
  selector: 'app-method',
  imports: [PickerFieldComponent],
  template: `<app-picker-field label="Method" [text]="value()" (tapped)="selectMethod()" />`,
})
export class MethodComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();

  private readonly navigationService = inject(NavigationService);

  protected async selectMethod() {
    const method = await this.navigationService.ask('AddItemPage', {
      items: methods,
      title: 'METHOD',
      selectedItem: this.value() ?? undefined,
    });
    if (method) this.valueChange.emit(method);
  }
}
