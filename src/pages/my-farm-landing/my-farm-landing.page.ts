/*
 * Shows a fixed menu of farm pages between the farm selector and the online status bar. The menu
 * is plain data: a leaf pairs its text with the name of a page, while one entry holds further
 * entries instead. The page hands that list to the menu component and does no navigation itself.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { MenuComponent, type MenuEntry } from '@/components/menu/menu.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { Page } from '@/navigation/pages/page';

/**
 * An entry has either a `page` or nested `entries`: "Your Products" has no page of its own, just
 * its four product pages.
 */
const myFarmMenu: readonly MenuEntry[] = [
  { text: 'Farm Environment Plan Actions', page: 'FepActionsListPage' },
  { text: 'Feed Dockets/Declarations', page: 'FeedDocketsListPage' },
  { text: 'Food Safety Procedures', page: 'YourFarmPracticesPage' },
  { text: 'Paddocks', page: 'PaddocksListPage' },
  { text: 'The Plexa', page: 'PlxListPage' },
  {
    text: 'Your Products',
    entries: [
      { text: 'Agrichemical Products', page: 'AgrichemicalProductsListPage' },
      { text: 'Feed Products', page: 'FeedProductsListPage' },
      { text: 'Fertiliser Products', page: 'FertiliserProductsListPage' },
      { text: 'Drug Cabinet', page: 'DrugCabinetPage' },
    ],
  },
];

/** What stands about the farm: its plans, papers, paddocks and products. */
@Component({
  selector: 'page-my-farm-landing',
  imports: [FarmSelectorComponent, IonContent, MenuComponent, OnlineStatusBarComponent, PageHeaderComponent],
  template: `
    <page-header navigationMode="menu">MY FARM</page-header>
    <app-farm-selector />
    <ion-content>
      <app-menu [entries]="myFarmMenu" />
    </ion-content>
    <app-online-status-bar />
  `,
})
export class MyFarmLandingPage extends Page {
  /**
   * A template reaches only members of its class, so the module constant is exposed here.
   */
  protected readonly myFarmMenu = myFarmMenu;

  override shouldShowMenu() {
    return true;
  }
}
