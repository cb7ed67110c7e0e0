import { Component } from '@angular/core';

import { FactsComponent } from '@/components/facts/facts.component';
import { type Milestone, MilestonesComponent } from '@/components/milestones/milestones.component';
import { ActionButtonsComponent } from '@/components/record-action/action-buttons.component';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { wayTo } from '@/navigation/way-to';

const action = (name: string) => ({ label: () => name, opens: () => wayTo('AboutPage') });

@Component({
  imports: [ActionButtonsComponent, FactsComponent, MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail
      title="ANIMAL TREATMENTS"
      screenName="TreatmentDetail"
      [records]="[]"
      [standing]="standing"
    >
      <app-facts [lines]="facts" />
      <div class="form">
        <app-action-buttons [actions]="actions" [records]="[]" />
      </div>
      <h2 class="heading">Timeline</h2>
      <app-milestones [milestones]="milestones" />
    </app-record-detail>
  `,
})
export class RecordDetailExhibit {
  protected readonly standing = {
    heading: 'COW 407',
    stages: ['Treating', 'Withholding', 'Completed'],
    at: 0,
    messages: ['2nd Dose Due Today PM'],
    actions: [action('Give 2nd Dose')],
    editedOn: wayTo('AddTreatmentPage'),
  };
  protected readonly facts = [
    { Disease: 'Mastitis' },
    { Treatment: 'Orbacef' },
    { Doses: 3, 'Amount/Dose': '2 tubes', 'Dose Interval': '12 Hours' },
    { 'Area Affected': 'LF, RB', Method: 'Intramammary', 'Admin By': 'Farm' },
  ];
  protected readonly milestones: Milestone[] = [
    { mark: 'checked', title: 'Start Treatment', lines: ['Friday 1 Jan 2027 AM'] },
    { mark: 'checked', title: '1st Dose', lines: ['Friday 1 Jan 2027 AM', 'Administered By Aroha'] },
    { mark: 'static', title: '2nd Dose Due', lines: ['Friday 1 Jan 2027 PM'] },
    { mark: 'crossed', title: '3rd Dose', lines: ['Saturday 2 Jan 2027 AM', 'Dose Not Recorded'] },
    { mark: 'none', title: 'Estimated Return to Vat', lines: ['Tuesday 5 Jan 2027 PM'] },
  ];
  protected readonly actions = [action('Complete Treatment'), action('Other Outcome')];
}
