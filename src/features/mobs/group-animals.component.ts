import { Component, computed, input, output, viewChild } from '@angular/core';

import { AnimalListComponent } from './animal-list.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { type MobTreatment } from '@/records/herd-treatments/mob';

type Named = Pick<MobTreatment, 'mobName' | 'animals'>;

/** The first step of a form: which mob is treated, and which of its animals if not all. */
@Component({
  selector: 'app-group-animals',
  imports: [AnimalListComponent, InputTextComponent],
  template: `
    <app-input-text
      label="Group/Mob Name"
      maxLength="25"
      [value]="value().mobName"
      (valueChange)="valueChange.emit({ mobName: $event })"
      (setFocusElement)="setFocusElement.emit($event)"
    />
    <app-animal-list
      [editMode]="true"
      [value]="value().animals"
      (valueChange)="valueChange.emit({ animals: $event })"
    />
  `,
})
export class GroupAnimalsComponent {
  readonly value = input.required<Partial<Named>>();
  readonly valueChange = output<Partial<Named>>();
  private readonly list = viewChild(AnimalListComponent);
  /** False while a number waits in the field that the list has already. */
  readonly isListed = computed(() => !this.list()?.repeated());
  /** Where the page should put the cursor when it has come in. */
  readonly setFocusElement = output<HTMLElement>();
}
