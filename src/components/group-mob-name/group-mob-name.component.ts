import { Component, input, output } from '@angular/core';

/** The group of animals that a record is about: one that was used before, or a new name. */
@Component({ selector: 'app-group-mob-name', template: '' })
export class GroupMobNameComponent {
  readonly storedGroupMobName = input<string | null>();
  readonly groupMobNameUpdated = output<string | null>();
}
