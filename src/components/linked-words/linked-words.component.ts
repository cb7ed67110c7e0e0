/*
 * Draws plain texts as they are and the others as buttons that push their page onto the navigation
 * stack. The order of `words` is the order on the screen.
 */
import { Component, inject, input } from '@angular/core';

import { NavigationStack } from '@/navigation/navigation-stack';
import { type WayTo } from '@/navigation/way-to';

/** Texts, of which some open a page. */
export type LinkedWords = readonly (string | { readonly text: string; readonly opens: WayTo })[];

/** A sentence: `<p><app-linked-words [words]="['Give', { text: 'Hill', opens }, 'a size.']" /></p>` */
@Component({
  selector: 'app-linked-words',
  template: `
    @for (word of words(); track $index) {
      @if (isText(word)) {
        {{ word }}
      } @else {
        <button class="link" (click)="open(word.opens)">{{ word.text }}</button>
      }
    }
  `,
})
export class LinkedWordsComponent {
  readonly words = input.required<LinkedWords>();
  private readonly navigationStack = inject(NavigationStack);

  /**
   * Narrows the type for the template, so that its other branch may read `text` and `opens`.
   */
  protected isText(word: unknown): word is string {
    return typeof word === 'string';
  }

  protected open(way: WayTo) {
    // A `WayTo` holds the arguments of `push` in their order. Nothing waits for the result.
    void this.navigationStack.push(...way);
  }
}
