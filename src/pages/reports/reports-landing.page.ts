/*
 * Shows a menu with two entries, which lead to the landing pages for animal and land reports.
 */
import { Component } from '@angular/core';

import { type MenuEntry } from '@/components/menu/menu.component';
import { MenuPageComponent } from '@/components/menu/menu-page.component';
import { Page } from '@/navigation/pages/page';

@Component({
  selector: 'page-reports-landing',
  imports: [MenuPageComponent],
  template: `<app-menu-page title="REPORTS" [entries]="reportsMenu" />`,
})
export class ReportsLandingPage extends Page {
  protected readonly reportsMenu: readonly MenuEntry[] = [
    { text: 'Animals', page: 'AnimalReportsLandingPage' },
    { text: 'Land', page: 'LandReportsLandingPage' },
  ];

  /**
   * Answers true without looking at any state, so the answer is the same on every visit.
   */
  override shouldShowMenu() {
    return true;
  }
}
