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

interface Known {
  animalCode?: string | null;
  birthId?: string | null;
}

/** Which animal it is: by its number on the farm or by its birth id. Only the one that is shown counts. */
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
  readonly value = input.required<Known>();
  readonly valueChange = output<Known>();
  /** The record exists already: it goes on being known by what it was known by. */
  readonly editMode = input(false);
  readonly receivesFocus = input(false);
  /** Why it can't be this animal. */
  readonly problem = input('');

  protected readonly kinds = [new SelectButton('Animal ID'), new SelectButton('Birth ID')];
  protected readonly kind = signal('Animal ID');
  /** What was entered in the way that isn't shown. */
  private aside: Known = {};
  private readonly field = viewChild.required<AnimalIdComponent | BirthIdComponent>('field');
  private readonly changeDetector = inject(ChangeDetectorRef);

  ngOnInit() {
    if (this.value().birthId) this.kind.set('Birth ID');
  }

  protected show(kind: string) {
    if (kind !== this.kind()) this.change();
    this.kind.set(kind);
    // Within the tap, or the phone keeps its keyboard back.
    this.changeDetector.detectChanges();
    this.field().setFocus();
  }

  private change() {
    const { animalCode, birthId } = this.value();
    const isNumber = this.kind() === 'Animal ID';
    this.valueChange.emit({ ...(isNumber ? { animalCode: null } : { birthId: null }), ...this.aside });
    this.aside = isNumber ? { animalCode } : { birthId };
  }
}
