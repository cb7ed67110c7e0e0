import { Component, inject, input, output } from '@angular/core';

import { FormField } from '@/components/form-field/form-field';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';

import { methods } from './dose-plan';

/** How a drug is given. */
@Component({
  selector: 'app-method',
  imports: [PickerFieldComponent],
  template: `<app-picker-field label="Method" [text]="selectedMethod()" (opened)="selectMethod()" />`,
})
export class MethodComponent extends FormField {
  readonly selectedMethod = input<string | null>();
  readonly methodUpdated = output<string>();

  private readonly navigationService = inject(NavigationService);

  protected override onInit() {
    this.untilGone(
      this.eventService.subscribeToMethodSelected('MethodComponent', (method) =>
        this.methodUpdated.emit(method),
      ),
    );
  }

  protected selectMethod() {
    void this.navigationService.push('AddItemPage', {
      items: methods,
      title: 'METHOD',
      selectedItem: this.selectedMethod() ?? undefined,
      selectItemEvent: this.eventService.eventNames.methodSelected,
    });
  }
}
