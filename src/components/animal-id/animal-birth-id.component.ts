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
import { FormGroup } from '@angular/forms';

import { ChoiceRowComponent } from '@/components/choice-row/choice-row.component';
import { SelectButton } from '@/components/select-button-list/select-button';

import { AnimalIdComponent } from './animal-id.component';
import { BirthIdComponent } from './birth-id.component';

/** Which animal it is: by its number on the farm or by its birth id. Whoever enters the one gives up the other. */
@Component({
  selector: 'app-animal-birth-id',
  imports: [AnimalIdComponent, BirthIdComponent, ChoiceRowComponent],
  template: `
    @if (!editMode()) {
      <app-choice-row [options]="kinds" [value]="kind()" (chosen)="show($event)" />
    }
    @if (kind() === 'Birth ID') {
      <app-birth-id
        #field
        [storedBirthId]="storedBirthId()"
        [receivesFocus]="receivesFocus()"
        (birthIdUpdated)="birthIdUpdated.emit($event)"
      />
    } @else {
      <app-animal-id
        #field
        [formGroup]="form"
        [storedAnimalId]="storedAnimalId()"
        [receivesFocus]="receivesFocus()"
        (animalIdUpdated)="animalIdUpdated.emit($event)"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--gap-2);
    }
  `,
})
export class AnimalBirthIdComponent implements OnInit {
  readonly storedAnimalId = input<string | null>();
  readonly storedBirthId = input<string | null>();
  /** The record exists already: it goes on being known by what it was known by. */
  readonly editMode = input(false);
  readonly receivesFocus = input(false);
  readonly animalIdUpdated = output<string | null>();
  readonly birthIdUpdated = output<string | null>();

  protected readonly kinds = [new SelectButton('Animal ID'), new SelectButton('Birth ID')];
  protected readonly kind = signal('Animal ID');
  /** The page asks for a cow, not for a number of either kind. */
  protected readonly form = new FormGroup({});
  private readonly field = viewChild.required<AnimalIdComponent | BirthIdComponent>('field');
  private readonly changeDetector = inject(ChangeDetectorRef);

  ngOnInit() {
    if (this.storedBirthId()) this.kind.set('Birth ID');
  }

  protected show(kind: string) {
    this.kind.set(kind);
    (kind === 'Birth ID' ? this.animalIdUpdated : this.birthIdUpdated).emit(null);
    // Within the tap, or the phone keeps its keyboard back.
    this.changeDetector.detectChanges();
    this.field().setFocus();
  }
}
