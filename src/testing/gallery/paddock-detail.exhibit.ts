/*
 * Shows the detail page of a paddock with fixed data. The standing and the facts go in through one
 * object, while the badge and the milestones are placed between the tags of the component, so the
 * page decides itself where they stand.
 */
import { Component } from '@angular/core';

import { type Milestone, MilestonesComponent } from '@/components/milestones/milestones.component';
import { RecordDetailComponent } from '@/components/record-detail/record-detail.component';
import { markup } from '@/core/texts/markup';
import { wayTo } from '@/navigation/way-to';

/**
 * Label and target are functions, so they are worked out when called. Every action here leads to
 * the same page.
 */
const action = (name: string) => ({ label: () => name, opens: () => wayTo('AboutPage') });

/** Facts as a table, marks in texts, milestones that lead somewhere, and something of the page's own in the band. */
@Component({
  imports: [MilestonesComponent, RecordDetailComponent],
  template: `
    <app-record-detail title="PADDOCK" [shown]="{ records: [], standing, facts }">
      <span inBand class="badge">WITHHOLDING</span>
      <h2 class="heading">History</h2>
      <app-milestones [milestones]="milestones" />
    </app-record-detail>
  `,
})
export class PaddockDetailExhibit {
  /**
   * Messages can be plain strings or marked-up texts, and both kinds stand in one list here.
   */
  protected readonly standing = {
    heading: 'Creek paddock behind the old wool shed',
    messages: ['Dairy Farm Effective Area', markup`Clear By: <b>Mon 4 Jan 2027 AM</b>`],
    actions: [action('Graze'), action('Add Note')],
    editedOn: wayTo('AboutPage'),
  };
  /**
   * Three entries in a row repeat the same two keys, one for each paddock, which makes them rows
   * of one table. The others have keys of their own.
   */
  protected readonly facts = [
    { 'Size (Hectares)': 3.2, 'Typical Coverage (%)': 100 },
    { 'Paddock Number/Name': markup`Paddock 7 <small>(4.5 ha)</small>`, Coverage: '100%' },
    { 'Paddock Number/Name': markup`Creek paddock behind the old wool shed`, Coverage: '50%' },
    { 'Paddock Number/Name': markup`Paddock 12 <small>(3 ha)</small>`, Coverage: '100%' },
    { 'Supplementary Feed': markup`400 m<sup>2</sup> of Turnips<br><small>Grazed</small>` },
  ];
  /**
   * The first line of the first milestone holds two bullets parted by a line break, so one entry
   * can take up several lines on the screen.
   */
  protected readonly milestones: Milestone[] = [
    {
      mark: 'checked',
      title: markup`Grazed 400 m<sup>2</sup>, Herd A`,
      lines: ['• 300 kg of Palm Kernel\n• 2 Bales of Hay', 'Gate left open.', 'Fri 01 January 2027 PM'],
      opens: wayTo('AboutPage'),
    },
    {
      mark: 'checked',
      title: 'Urea',
      lines: ['80 kg/ha', 'Tue 08 December 2026'],
      opens: wayTo('AboutPage'),
    },
  ];
}
