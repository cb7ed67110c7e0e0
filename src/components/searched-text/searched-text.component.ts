import { Component, computed, input } from '@angular/core';

import { piecesOf } from './searched-text';

/** A name in which the text that was searched for is marked. */
@Component({
  selector: 'app-searched-text',
  template: `
    @for (piece of pieces(); track $index) {
      @if ($odd) {
        <mark [textContent]="piece"></mark>
      } @else {
        <span [textContent]="piece"></span>
      }
    }
  `,
})
export class SearchedTextComponent {
  readonly text = input.required<string>();
  readonly searched = input('');
  protected readonly pieces = computed(() => piecesOf(this.text(), this.searched()));
}
