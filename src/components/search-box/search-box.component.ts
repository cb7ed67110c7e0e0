import { Component, input, model } from '@angular/core';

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
        [attr.aria-label]="label()"
        [value]="text()"
        (input)="text.set(box.value)"
        (keydown.enter)="box.blur()"
      />
      @if (text()) {
        <button type="button" aria-label="Clear" (click)="text.set(''); box.focus()">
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
  readonly label = input('Search');
  readonly text = model('');
}
