/*
 * Shows the detail page of a treatment in progress with fixed data. Unlike the paddock exhibit, it
 * hands over the milestones inside the shown object, next to standing and facts, and places
 * nothing between the tags.
 */
import { Component } from '@angular/core';

import { type Milestone } from '@/components/milestones/milestones.component';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { wayTo } from '@/navigation/way-to';

/**
 * Both members are functions, called when the label or the target is needed.
 */
const action = (name: string) => ({ label: () => name, opens: () => wayTo('AboutPage') });

@Component({
  imports: [RecordDetailComponent],
  template: `
    <app-record-detail
      title="ANIMAL TREATMENTS"
      screenName="TreatmentDetail"
      [shown]="{ records: [], standing, facts, milestones }"
    />
  `,
})
export class RecordDetailExhibit {
  /**
   * Stages count from zero, so 0 stands for "Treating". The message, the action and the milestone
   * that is due all speak of the second dose; keep them in step.
   */
  protected readonly standing = {
    heading: 'COW 407',
    stages: ['Treating', 'Withholding', 'Completed'],
    at: 0,
    messages: ['2nd Dose Due Today PM'],
    actions: [action('Give 2nd Dose')],
    otherActions: [action('Complete Treatment'), action('Other Outcome')],
    editedOn: wayTo('AddTreatmentPage'),
  };
  protected readonly facts = [
    { Disease: 'Mastitis' },
    { Treatment: 'Orbacef' },
    { Doses: 3, 'Amount/Dose': '2 tubes', 'Dose Interval': '12 Hours' },
    { 'Area Affected': 'LF, RB', Method: 'Intramammary', 'Admin By': 'Farm' },
  ];
  /**
   * Uses each of four marks: checked for what was done, static for the dose that is due, crossed
   * for one not recorded, and none for the estimate.
   */
  protected readonly milestones: Milestone[] = [
    { mark: 'checked', title: 'Start Treatment', lines: ['Friday 1 Jan 2027 AM'] },
    { mark: 'checked', title: '1st Dose', lines: ['Friday 1 Jan 2027 AM', 'Administered By Aroha'] },
    { mark: 'static', title: '2nd Dose Due', lines: ['Friday 1 Jan 2027 PM'] },
    { mark: 'crossed', title: '3rd Dose', lines: ['Saturday 2 Jan 2027 AM', 'Dose Not Recorded'] },
    { mark: 'none', title: 'Estimated Return to Vat', lines: ['Tuesday 5 Jan 2027 PM'] },
  ];
}
