/*
 * Holds the list pages of four kinds of mob treatment, all rendered by the shared record list.
 * Each page supplies the screen definition as `of` and a `tabs` signal that `live` builds from
 * stored lists. Three share a template, and the one for teat salves has a shorter one.
 */
import { Component, input } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import { drenchTabs } from '@/features/mobs/drenches';
import { dryCowTabs } from '@/features/mobs/dry-cows';
import { drenches, dryCows, teatSalves, vaccines } from '@/features/mobs/screens';
import { teatSalveTabs } from '@/features/mobs/teat-salves';
import { vaccineTabs } from '@/features/mobs/vaccines';
import { Page } from '@/navigation/pages/page';
import { live } from '@/server/farm-data/live';

const imports = [RecordListComponent];
/**
 * Every class using this must declare all five members it binds, `openTab` included.
 */
const template =
  '<app-record-list [title]="title" [screenName]="screenName" [of]="of" [tabs]="tabs()" [openTab]="openTab()" />';

@Component({ selector: 'page-drench-treatments-list', imports, template })
export class DrenchTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly title = 'DRENCHES';
  protected readonly screenName = 'DrenchTreatmentList';
  protected readonly of = drenches;
  /**
   * The page's own list comes first, in the order in which the tab function receives them.
   */
  protected readonly tabs = live(['drenchTreatments', 'dryCowTreatments'], drenchTabs);
}

@Component({ selector: 'page-dry-cow-treatments-list', imports, template })
export class DryCowTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly title = 'DRY COW';
  protected readonly screenName = 'DryCowTreatmentList';
  protected readonly of = dryCows;
  protected readonly tabs = live(['dryCowTreatments', 'drenchTreatments'], dryCowTabs);
}

@Component({ selector: 'page-vaccine-treatments-list', imports, template })
export class VaccineTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly title = 'VACCINES';
  protected readonly screenName = 'VaccineTreatmentList';
  protected readonly of = vaccines;
  /**
   * Vaccine tabs draw on all three lists, not on vaccines alone.
   */
  protected readonly tabs = live(['vaccineTreatments', 'drenchTreatments', 'dryCowTreatments'], vaccineTabs);
}

/**
 * Binds neither a screen name nor a tab to open, so the class has no such members.
 */
@Component({
  selector: 'page-teat-salve-treatments-list',
  imports,
  template: '<app-record-list title="TEAT SPRAYS/SALVES" [of]="of" [tabs]="tabs()" />',
})
export class TeatSalveTreatmentsListPage extends Page {
  protected readonly of = teatSalves;
  protected readonly tabs = live('teatSalveTreatments', teatSalveTabs);
}
