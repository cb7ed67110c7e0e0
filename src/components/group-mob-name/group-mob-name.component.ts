/*
 * Keeps one choice of a group name and reports it to the page as it changes. The picker and the
 * description below it both draw from the same `OpenChoice`. A name picked on the other page is
 * emitted at once, while for a new group the description is emitted as it is typed.
 */
import { Component, inject, input, output, viewChild } from '@angular/core';

import { cursor } from '@/components/form-field/cursor';
import { FormField } from '@/components/form-field/form-field';
import { OpenChoice } from '@/components/picker-field/open-choice';
import { PickedDescriptionComponent } from '@/components/picker-field/picked-description.component';
import { PickerFieldComponent } from '@/components/picker-field/picker-field.component';
import { NavigationService } from '@/navigation/navigation.service';

/** The group of animals that a record is about: one that was used before, or a new name. */
@Component({
  selector: 'app-group-mob-name',
  imports: [PickerFieldComponent, PickedDescriptionComponent],
  template: `
    <app-picker-field label="Group/Mob Name" [text]="choice.text()" (opened)="selectMobName()" />
    <app-picked-description [choice]="choice" [maxLength]="mobNameMaxLength" />
  `,
})
export class GroupMobNameComponent extends FormField {
  readonly storedGroupMobName = input<string | null>();
  /** What the record should be stored with, never the text that stands for a new name. */
  readonly groupMobNameUpdated = output<string | null>();

  private readonly description = viewChild.required(PickedDescriptionComponent);
  private readonly moveCursor = cursor();
  private readonly navigationService = inject(NavigationService);
  protected readonly mobNameMaxLength = 25;
  protected readonly choice = new OpenChoice('New', () => 'New (Enter description below)');

  protected override onInit() {
    this.choice.name.setValue(this.storedGroupMobName() ?? '');
    // The check keeps a description that doesn't belong to the current choice from replacing a
    // picked name.
    this.reportChanges(this.choice.description, (name) => {
      if (this.choice.isDescribed()) this.groupMobNameUpdated.emit(name);
    });
  }

  protected async selectMobName() {
    const name = await this.navigationService.ask('MobNamePage', { selectedMobName: this.choice.text() });
    // Without an answer, both the choice and the record stay as they were.
    if (!name) return;
    // Clears the old name from the record until there is a description. This comes before `take`,
    // so that anything the description reports because of it is emitted later and counts.
    if (name === 'New') this.groupMobNameUpdated.emit('');
    this.choice.take(name);
    if (name === 'New') this.moveCursor(this.description().element);
    else this.groupMobNameUpdated.emit(name);
  }
}
