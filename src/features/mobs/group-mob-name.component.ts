import { Component, computed, inject, input, output, signal } from '@angular/core';

import { DescribedPickerComponent } from '@/components/picker-field/described-picker.component';
import { NavigationService } from '@/navigation/navigation.service';

const newName = 'New (Enter description below)';

/** The name of a mob: one from earlier records, or a new one. */
@Component({
  selector: 'app-group-mob-name',
  imports: [DescribedPickerComponent],
  template: `
    <app-described-picker
      label="Group/Mob Name"
      [select]="selectMobName"
      [value]="text()"
      (valueChange)="take($event)"
      [other]="newName"
      [description]="value()"
      (descriptionChange)="isNew() && valueChange.emit($event)"
      [maxLength]="25"
    />
  `,
})
export class GroupMobNameComponent {
  /** The stored name, never the label of the entry for a new one. */
  readonly value = input<string | null>();
  readonly valueChange = output<string>();

  private readonly navigationService = inject(NavigationService);
  protected readonly newName = newName;
  protected readonly isNew = signal(false);
  protected readonly text = computed(() => (this.isNew() ? newName : this.value()));

  protected readonly selectMobName = async (selectedMobName?: string) => {
    const name = await this.navigationService.ask('MobNamePage', { selectedMobName });
    return name === 'New' ? newName : name;
  };

  protected take(name: string) {
    this.isNew.set(name === newName);
    if (!this.isNew()) this.valueChange.emit(name);
  }
}
