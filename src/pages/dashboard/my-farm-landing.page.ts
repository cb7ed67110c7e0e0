/*
 * Shows a menu page titled MY FARM, whose rows come from a constant list and lead to other pages
 * by name. The list goes unchanged through a field of the page to the menu component in the
 * template, so adding or moving a row needs a change to the list only.
 */
import { Component } from '@angular/core';

import { type MenuEntry } from '@/components/menu/menu.component';
import { MenuPageComponent } from '@/components/menu/menu-page.component';
import { Page } from '@/navigation/pages/page';

/**
 * An entry carries either a page to open or nested entries of its own, as the products group does.
 * Rows are listed in the order in which they are to appear.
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

/** Links to the farm's plans, documents, paddocks and products. */
@Component({
  selector: 'page-my-farm-landing',
  imports: [MenuPageComponent],
  template: `<app-menu-page title="MY FARM" [entries]="myFarmMenu" />`,
})
export class MyFarmLandingPage extends Page {
  /**
   * A template reads members of its component, not constants of the module, hence this field.
   */
  protected readonly myFarmMenu = myFarmMenu;

  override shouldShowMenu() {
    return true;
  }
}
