/*
 * Puts a tab's first page together from shared parts. The title goes into the header and the
 * entries go unchanged to the menu, which does the opening and folding itself, so no logic is
 * needed here.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';

import { MenuComponent, type MenuEntry } from './menu.component';

/** The first page of a tab that only leads on to others. */
@Component({
  selector: 'app-menu-page',
  imports: [FarmSelectorComponent, IonContent, MenuComponent, OnlineStatusBarComponent, PageHeaderComponent],
  template: `
    <page-header navigationMode="menu">{{ title() }}</page-header>
    <app-farm-selector />
    <ion-content>
      <app-menu [entries]="entries()" />
    </ion-content>
    <app-online-status-bar />
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class MenuPageComponent {
  readonly title = input.required<string>();
  /**
   * Handed on as they are. The menu tracks its rows by `text`, so no two entries of one list
   * should share it.
   */
  readonly entries = input.required<readonly MenuEntry[]>();
}
