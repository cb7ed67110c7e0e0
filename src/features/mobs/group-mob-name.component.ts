import { Component, computed, inject, input, output, signal, viewChild } from '@angular/core';

import { cursor } from '@/components/form-field/cursor';
import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';

/** The group of animals that a record is about: one that was used before, or a new name. */
@Component({
  selector: 'app-group-mob-name',
  imports: [PickerFieldComponent, PickedDescriptionComponent],
  template: `
    <app-picker-field label="Group/Mob Name" [text]="text()" (opened)="selectMobName()" />
    <app-picked-description
      [isAsked]="isNew()"
      [maxLength]="mobNameMaxLength"
      [value]="value()"
      (valueChange)="valueChange.emit($event)"
    />
  `,
})
export class GroupMobNameComponent {
  /** What the record is stored with, never the text that stands for a new name. */
  readonly value = input<string | null>();
  readonly valueChange = output<string>();

  private readonly description = viewChild.required(PickedDescriptionComponent);
  private readonly moveCursor = cursor();
  private readonly navigationService = inject(NavigationService);
  protected readonly mobNameMaxLength = 25;
  protected readonly isNew = signal(false);
  protected readonly text = computed(() => (this.isNew() ? 'New (Enter description below)' : this.value()));

  protected async selectMobName() {
    const selectedMobName = this.text() ?? undefined;
    const name = await this.navigationService.ask('MobNamePage', { selectedMobName });
    if (!name) return;
    if (name !== 'New') this.valueChange.emit(name);
    else if (!this.isNew()) this.valueChange.emit('');
    this.isNew.set(name === 'New');
    if (this.isNew()) this.moveCursor(this.description().element);
  }
}
