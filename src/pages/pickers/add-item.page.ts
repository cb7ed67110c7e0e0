/*
 * Plain picker over strings from the caller, who also gives the title and the current choice; a
 * pick closes the page as its answer.
 */
import { Component, computed, input } from '@angular/core';

import { entries } from '@/components/picker-page/picker-group';
import { PickerPageComponent } from '@/components/picker-page/picker-page.component';
import { AskedPage } from '@/navigation/pages/asked-page';

@Component({
  selector: 'page-add-item',
  imports: [PickerPageComponent],
  template: `<app-picker-page [title]="title()" [groups]="groups()" (picked)="close($event)" />`,
})
export class AddItemPage extends AskedPage<'AddItemPage'> {
  readonly title = input.required<string>();
  readonly items = input.required<readonly string[]>();
  readonly selectedItem = input<string>();

  /**
   * A single group without a heading, rebuilt when an input changes.
   */
  protected readonly groups = computed(() => [{ options: entries(this.items(), this.selectedItem()) }]);
}
