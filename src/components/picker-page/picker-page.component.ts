import { Component, computed, effect, input, linkedSignal, output, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { IconComponent } from '@/components/icon/icon.component';
import { blocksOf, NearDirective } from '@/components/long-list/near.directive';
import { MarkedTextComponent } from '@/components/marked-text/marked-text.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { SearchedTextComponent } from '@/components/searched-text/searched-text.component';

import { linesOf, type PickerGroup } from './picker-group';

/**
 * The inside of a page on which one entry of a list is picked. Its content, such as a search box, is shown above the
 * list. The page itself filters the groups.
 */
@Component({
  selector: 'app-picker-page',
  imports: [
    IconComponent,
    IonContent,
    MarkedTextComponent,
    NearDirective,
    PageHeaderComponent,
    SearchedTextComponent,
  ],
  templateUrl: './picker-page.component.html',
  styleUrl: './picker-page.component.css',
})
export class PickerPageComponent<T> {
  readonly title = input.required<string>();
  readonly groups = input.required<readonly PickerGroup<T>[]>();
  /** Marked wherever it occurs in a name. */
  readonly searched = input('');
  /** Shown when the search has no results. */
  readonly notFound = input<string>();
  readonly picked = output<T>();

  protected readonly sections = computed(() =>
    this.groups().map((group) => ({
      ...group,
      blocks: blocksOf(linesOf(group, (part) => this.isOpen(part))),
    })),
  );

  /** The groups that the user has opened or closed. Forgotten when the list changes. */
  private readonly toggled = linkedSignal<unknown, ReadonlyMap<PickerGroup<T>, boolean>>({
    source: this.groups,
    computation: () => new Map(),
  });

  private readonly content = viewChild.required(IonContent);

  constructor() {
    // Search results are read from the top.
    effect(() => {
      if (this.searched()) void this.content().scrollToTop();
    });
  }

  protected isOpen(group: PickerGroup<T>): boolean {
    return !group.heading || (this.toggled().get(group) ?? group.isOpen ?? true);
  }

  protected toggle(group: PickerGroup<T>) {
    const opens = !this.isOpen(group);
    const partsToClose = !opens && group.groups && group.groups.length > 1 ? group.groups : [];
    this.toggled.update(
      (turned) => new Map([...turned, [group, opens], ...partsToClose.map((part) => [part, false] as const)]),
    );
  }
}
