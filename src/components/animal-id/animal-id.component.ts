import { Component, input, output } from '@angular/core';
import { type FormGroup } from '@angular/forms';

/** The number on an animal's ear tag. */
@Component({ selector: 'app-animal-id', template: '' })
export class AnimalIdComponent {
  readonly formGroup = input.required<FormGroup>();
  readonly storedAnimalId = input<string | null>();
  readonly receivesFocus = input(false);
  readonly animalIdUpdated = output<string>();
  readonly animalIdBlurred = output<string>();
  readonly setFocusElement = output<HTMLElement>();

  setFocus(): void {
    throw new Error('Not built yet');
  }
}
