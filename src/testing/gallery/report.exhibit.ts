import { Component } from '@angular/core';

import { HorizontalBarChartComponent } from '@/components/bar-chart/horizontal-bar-chart.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { type RecordGroup, RecordGroupsComponent } from '@/components/record-list/record-groups.component';
import { markup } from '@/core/texts/markup';

interface Cow {
  externalGUID: string;
}

const group = (key: string, cases: number): RecordGroup<Cow> => ({
  key,
  heading: key,
  badge: key === 'Turnips' ? markup`12,600 m<sup>2</sup>` : `${cases} cases`,
  records: Array.from({ length: cases }, (_, cow) => ({ externalGUID: `${407 + cow}` })),
  row: ({ externalGUID }) => ({ name: externalGUID, detail: 'Orbacef', state: 'Fri 1 Jan AM' }),
});

/** A chart over groups of which one is open. */
@Component({
  imports: [HorizontalBarChartComponent, ListPageComponent, RecordGroupsComponent],
  template: `
    <app-list-page title="DISEASES">
      <div class="card">
        <app-horizontal-bar-chart [labels]="labels" [data]="[14, 9, 3]" />
      </div>
      <h2 class="heading">Cases</h2>
      <app-record-groups [groups]="groups" (openRecord)="log($event)" />
    </app-list-page>
  `,
})
export class ReportExhibit {
  protected readonly labels = ['Mastitis', 'Lameness', 'Turnips'];
  protected readonly groups = [group('Mastitis', 14), group('Lameness', 9), group('Turnips', 3)];
  protected readonly log = console.log;
}
