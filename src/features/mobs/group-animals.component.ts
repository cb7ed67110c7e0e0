import { Component, computed, input, output, viewChild } from '@angular/core';

import { AnimalListComponent } from './animal-list.component';
import { InputTextComponent } from '@/components/input-text/input-text.component';
import { type MobTreatment } from '@/records/herd-treatments/mob';

type Named = Pick<MobTreatment, 'mobName' | 'animals'>;

/** The first step of a form: the mob, and optionally some of its animals. */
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
  /** False if the number in the field is a duplicate. */
  readonly isListed = computed(() => !this.list()?.repeated());
  /** The field that gets the focus when the page opens. */
  readonly setFocusElement = output<HTMLElement>();
}
