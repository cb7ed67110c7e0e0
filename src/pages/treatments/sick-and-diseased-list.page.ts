/*
 * Shows the sick and dead animals as a tabbed list. The open tab lives in one signal that starts
 * from the input, is changed by the list component and is passed to the code that builds the tabs.
 */
import { Component, input, linkedSignal } from '@angular/core';

import { liveTabs } from '@/components/record-list/live-tabs';
import { RecordListComponent } from '@/components/record-list/record-list.component';
import { sickTabs } from '@/features/treatments/sick/sick-tabs';
import { sickAndDiseased } from '@/features/treatments/treatments';
import { Page } from '@/navigation/pages/page';

@Component({
  selector: 'page-sick-and-diseased-list',
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="SICK/MORTALITY"
      screenName="SickandDiseasedList"
      [of]="sickAndDiseased"
      [tabs]="tabs()"
      [(openTab)]="shownTab"
    />
  `,
})
export class SickAndDiseasedListPage extends Page {
  readonly openTab = input<string>();
  protected readonly sickAndDiseased = sickAndDiseased;
  protected readonly shownTab = linkedSignal(() => this.openTab());
  /**
   * One list is named, so the callback takes just the first element.
   */
  protected readonly tabs = liveTabs(['sickAndDiseased'], ([cows]) => sickTabs(cows), this.shownTab, 'Past');
}
