/*
 * Asks for a mob's name with a picker, and with a text field when the name is new. An empty answer
 * from the names page switches to the new-name state, in which the typed text goes out through
 * `valueChange`. The component keeps only that state, not the name, so the parent has to feed each
 * emitted name back through `value`.
 */
import { Component, inject, input, output, signal } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { NavigationService } from '@/navigation/navigation.service';

/** The name of a mob: one from earlier records, or a new one. */
@Component({
  selector: 'app-group-mob-name',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      label="Group/Mob Name"
      [select]="selectMobName"
      [value]="isNew() ? '' : value() || null"
      [text]="isNew() ? 'New (Enter description below)' : null"
      (valueChange)="take($event)"
      other=""
      [description]="value()"
      (descriptionChange)="isNew() && valueChange.emit($event)"
      [maxLength]="25"
    />
  `,
})
export class GroupMobNameComponent {
  readonly value = input<string | null>();
  readonly valueChange = output<string>();

  private readonly navigationService = inject(NavigationService);
  protected readonly isNew = signal(false);
  protected readonly selectMobName = (selectedMobName?: string) =>
    this.navigationService.ask('MobNamePage', { selectedMobName });

  protected take(name: string) {
    // An empty name stands for "new". Nothing is emitted then, so the parent's earlier name stays
    // until the user types one.
    this.isNew.set(!name);
    if (name) this.valueChange.emit(name);
  }
}
