/*
 * Shows two tabbed lists, one of treatments and one of sick animals, through a single template.
 * Each class supplies the title, screen name, records and tabs that the template binds to. The
 * open tab is a writable signal seeded by the input, changed by the list component and passed to
 * the tab builder.
 */
import { Component, input, linkedSignal } from '@angular/core';

import { liveTabs } from '@/components/record-list/live-tabs';
import { RecordListComponent } from '@/components/record-list/record-list.component';
import { sickTabs } from '@/features/treatments/sick/sick-tabs';
import { treatmentTabs } from '@/features/treatments/treatment-tabs';
import { sickAndDiseased, treatments } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';
import { vatLists } from '@/records/herd-treatments/return-to-vat';

const imports = [RecordListComponent];
/**
 * Binds to title, screenName, of, tabs and shownTab by name, so each class that uses it has to
 * declare all five.
 */
const template =
  '<app-record-list [title]="title" [screenName]="screenName" [of]="of" [tabs]="tabs()" [(openTab)]="shownTab" />';

@Component({ selector: 'page-animal-treatments-list', imports, template })
export class AnimalTreatmentsListPage extends Page {
  readonly openTab = input<string>();
  protected readonly title = 'ANIMAL TREATMENTS';
  protected readonly screenName = 'TreatmentList';
  protected readonly of = treatments;
  /**
   * A tab picked by the user holds until the input changes, which sets it back to the input's
   * value.
   */
  protected readonly shownTab = linkedSignal(() => this.openTab());
  protected readonly tabs = liveTabs(vatLists, treatmentTabs, this.shownTab, 'Completed');
}

@Component({ selector: 'page-sick-and-diseased-list', imports, template })
export class SickAndDiseasedListPage extends Page {
  readonly openTab = input<string>();
  protected readonly title = 'SICK/MORTALITY';
  protected readonly screenName = 'SickandDiseasedList';
  protected readonly of = sickAndDiseased;
  protected readonly shownTab = linkedSignal(() => this.openTab());
  protected readonly tabs = liveTabs(['sickAndDiseased'], ([cows]) => sickTabs(cows), this.shownTab, 'Past');
}
