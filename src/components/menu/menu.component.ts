import { Component, inject, input } from '@angular/core';

import { NavigationService } from '@/navigation/navigation.service';
import type { PlainPage } from '@/navigation/page-names';

import { FoldingSectionComponent } from '../folding-section/folding-section.component';
import { IconComponent } from '../icon/icon.component';
import { MarkedTextComponent } from '../marked-text/marked-text.component';

/** One row of a menu: it leads to a page, folds open to more rows, or does something else. */
export interface MenuEntry {
  readonly text: string;
  readonly detail?: string;
  readonly page?: PlainPage;
  readonly entries?: readonly MenuEntry[];
  /** Called on a tap, in place of opening a page. */
  readonly choose?: () => unknown;
  /** It opens outside this app. */
  readonly isOutside?: boolean;
  /** The address of a picture before the text. */
  readonly image?: string;
}

/** A menu that stands in a table. */
@Component({
  selector: 'app-menu',
  imports: [FoldingSectionComponent, IconComponent, MarkedTextComponent],
  host: { class: 'rows' },
  template: `
    @for (entry of entries(); track entry.text) {
      @if (entry.entries; as entries) {
        <app-folding-section [heading]="entry.text" [open]="entry.text === openEntry()">
          <app-menu class="inner" [entries]="entries" />
        </app-folding-section>
      } @else {
        <button class="row low" [class.go]="!entry.isOutside" (click)="open(entry)">
          <span>
            @if (entry.image; as image) {
              <img [src]="image" alt="" />
            }
            <app-marked-text [text]="entry.text" />
            @if (entry.detail) {
              <span class="soft">{{ entry.detail }}</span>
            }
          </span>
          @if (entry.isOutside) {
            <app-icon name="out" />
          }
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
    :host(.inner) {
      padding-left: var(--gap-4);
      box-shadow: none;
    }
    .soft {
      display: block;
      font-weight: 400;
    }
    img {
      width: 28px;
      margin: -4px var(--gap-2) -4px 0;
      vertical-align: middle;
    }
  `,
})
export class MenuComponent {
  readonly entries = input.required<readonly MenuEntry[]>();
  /** The text of an entry that is folded open from the start. */
  readonly openEntry = input<string>();

  private readonly navigationService = inject(NavigationService);

  protected async open({ page, choose }: MenuEntry) {
    if (choose) await choose();
    else if (page) await this.navigationService.push(page);
  }
}
