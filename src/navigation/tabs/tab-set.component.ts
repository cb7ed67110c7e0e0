import { Component, computed, input, output, signal, viewChildren } from '@angular/core';
import { IonNav } from '@ionic/angular/ion-nav';

import { NavigationStack } from '../navigation-stack';
import type { PlainPage } from '../page-names';

export interface Tab {
  readonly index: number;
  readonly rootPage: PlainPage;
  /** Empty until the tab is selected for the first time. */
  readonly stack: NavigationStack;
}

/** The stacks of the tabs, of which one is visible. The buttons that select them belong to the page. */
@Component({
  selector: 'app-tab-set',
  imports: [IonNav, NavigationStack],
  template: `
    @for (rootPage of rootPages(); track $index) {
      <ion-nav appNavigationStack [style.display]="$index === selected()?.index ? null : 'none'" />
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }
  `,
})
export class TabSetComponent {
  readonly rootPages = input.required<readonly PlainPage[]>();
  readonly tabChanged = output<Tab>();

  private readonly stacks = viewChildren(NavigationStack);
  private readonly tabs = computed(() =>
    this.stacks().map((stack, index): Tab => ({ index, rootPage: this.rootPages()[index], stack })),
  );
  private readonly selected = signal<Tab | undefined>(undefined);

  getSelected(): Tab | undefined {
    return this.selected();
  }

  getByIndex(index: number): Tab {
    return this.tabs()[index];
  }

  /** Completes when the tab has its root page. */
  async select(tab: Tab): Promise<void> {
    const left = this.selected();
    if (left === tab) return tab.stack.idle();
    left?.stack.leave();
    this.selected.set(tab);
    this.tabChanged.emit(tab);
    await tab.stack.enter(tab.rootPage);
  }
}
