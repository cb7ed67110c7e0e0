import {
  ChangeDetectorRef,
  Component,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { SelectButton } from '@/components/select-button-list/select-button';

import { AnimalIdComponent } from './animal-id.component';
import { BirthIdComponent } from './birth-id.component';

interface AnimalIds {
  animalCode?: string | null;
  birthId?: string | null;
}

/**
 * Identifies an animal by its number on the farm or by its birth id. Only the one that is shown is part of the value.
 */
@Component({
  selector: 'app-animal-birth-id',
  imports: [AnimalIdComponent, BirthIdComponent, ChoiceRowComponent],
  template: `
    @if (!editMode()) {
      <app-choice-row [options]="idTypes" [value]="idType()" (chosen)="show($event)" />
    }
    @if (idType() === 'Birth ID') {
      <app-birth-id
        #field
        [value]="value().birthId"
        [receivesFocus]="receivesFocus()"
        [isWrong]="!!problem()"
        (valueChange)="valueChange.emit({ birthId: $event })"
      />
    } @else {
      <app-animal-id
        #field
        [value]="value().animalCode"
        [receivesFocus]="receivesFocus()"
        [isWrong]="!!problem()"
        (valueChange)="valueChange.emit({ animalCode: $event })"
      />
    }
    <p class="hint wrong" role="status" [hidden]="!problem()">{{ problem() }}</p>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-2);
    }
  `,
})
export class AnimalBirthIdComponent implements OnInit {
  readonly value = input.required<AnimalIds>();
  readonly valueChange = output<AnimalIds>();
  /** The record exists already: whether it has a number or a birth id can't be changed. */
  readonly editMode = input(false);
  readonly receivesFocus = input(false);
  /** An error message about the animal. */
  readonly problem = input('');

  protected readonly idTypes = [new SelectButton('Animal ID'), new SelectButton('Birth ID')];
  protected readonly idType = signal('Animal ID');
  /** What was entered for the other type of id. */
  private hidden: AnimalIds = {};
  private readonly field = viewChild.required<AnimalIdComponent | BirthIdComponent>('field');
  private readonly changeDetector = inject(ChangeDetectorRef);

  ngOnInit() {
    if (this.value().birthId) this.idType.set('Birth ID');
  }

  protected show(idType: string) {
    if (idType !== this.idType()) this.change();
    this.idType.set(idType);
    // Phones only open the keyboard for a field that gets the focus during the tap.
    this.changeDetector.detectChanges();
    this.field().setFocus();
  }

  private change() {
    const { animalCode, birthId } = this.value();
    const isNumber = this.idType() === 'Animal ID';
    this.valueChange.emit({ ...(isNumber ? { animalCode: null } : { birthId: null }), ...this.hidden });
    this.hidden = isNumber ? { animalCode } : { birthId };
  }
}
