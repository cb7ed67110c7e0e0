/*
 * Keeps two texts: the raw one that the field shows, and the trimmed one that is bound outside.
 * Typing sets both. A text set from outside replaces the raw one only if it differs from that one
 * trimmed.
 */
import { Component, linkedSignal, model } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';

/** Narrows down a list while one types. */
@Component({
  selector: 'app-search-box',
  imports: [IconComponent],
  template: `
    <div class="search" role="search">
      <app-icon name="search" />
      <input
        #box
        type="text"
        inputmode="search"
        enterkeyhint="search"
        autocapitalize="off"
        autocomplete="off"
        autocorrect="off"
        spellcheck="false"
        aria-label="Search"
        [value]="typed()"
        (input)="type(box.value)"
        (keydown.enter)="box.blur()"
      />
      @if (typed()) {
        <button type="button" aria-label="Clear" (click)="type(''); box.focus()">
          <app-icon name="close" />
        </button>
      }
    </div>
  `,
  styles: `
    .search {
      --icon: var(--icon-small);
    }
    button {
      display: grid;
      place-items: center;
      width: var(--touch);
      height: var(--touch);
      margin-inline-end: calc(-1 * var(--gap-4));
    }
  `,
})
export class SearchBoxComponent {
  /** Without the spaces at its ends: a phone's keyboard puts one after each word that it completes. */
  readonly text = model('');
  protected readonly typed = linkedSignal<string, string>({
    source: this.text,
    // After "Super " is typed, the source becomes "Super". The raw text trims to just that and is
    // kept, or the space would vanish while one types the next word. A source set to "Lo" from
    // outside replaces it. The first run has no earlier value and takes the source.
    computation: (text, before) => (before?.value.trim() === text ? before.value : text),
  });

  protected type(text: string) {
    this.typed.set(text);
    this.text.set(text.trim());
  }
}
