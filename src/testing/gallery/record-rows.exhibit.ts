/*
 * Shows a fixed list of sample rows in the row component, inside a scrolling Ionic page. Each
 * sample gets an id from `shown`, and `row` then turns it into what the component draws, adding
 * one action before and two after it. Opening a record only writes it to the console, and the
 * actions lead to the about page, so nothing here changes data.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { RecordRowsComponent } from '@/components/record-list/record-rows.component';
import { ready, type RecordRow, withheld } from '@/components/record-list/record-tabs';
import { joined, markup, pictured } from '@/core/texts/markup';
import { wayTo } from '@/navigation/way-to';

type Row = Pick<RecordRow<unknown>, 'name' | 'detail' | 'summary' | 'state'>;
interface Shown extends Row {
  externalGUID: string;
}

const action = (name: string) => ({ label: () => name, opens: () => wayTo('AboutPage') });
const remove = { ...action('REMOVE'), tone: 'danger' } as const;
/**
 * The name doubles as the id, so a new sample needs a name that no other one has.
 */
const shown = (row: Row): Shown => ({ ...row, externalGUID: row.name });

/** Rows with several lines, and with marks in their texts. */
@Component({
  imports: [IonContent, RecordRowsComponent],
  template: `
    <ion-content>
      <app-record-rows [records]="rows" [row]="row" (openRecord)="log($event)" />
    </ion-content>
  `,
})
export class RecordRowsExhibit {
  protected readonly log = console.log;
  /**
   * Optional parts are left out in places: River Flat has no `state`, the fence row has neither
   * `summary` nor `state`. The last row has line breaks in plain strings, where other rows use
   * marked-up text.
   */
  protected readonly rows = [
    {
      name: 'Paddock 7',
      detail: '3.2 Ha',
      summary: ready(markup`<b>Herd A</b> Grazing (400 m<sup>2</sup>) PM`),
      state: markup`<b>24</b> days ago Urea`,
    },
    {
      name: 'Paddock 9',
      detail: '3.3 Ha',
      summary: markup`Grazed <b>6</b> days ago`,
      state: withheld('WITHHOLDING'),
    },
    {
      name: 'Creek paddock behind the old wool shed',
      detail: '2.9 Ha',
      summary: markup`Grazed <b>21</b> days ago`,
      state: markup`<b>30</b> days ago Effl. Liquid Appl.<br><b>30</b> days ago Superphosphate`,
    },
    { name: 'River Flat', detail: '5.4 Ha', summary: markup`Not Yet Grazed...` },
    {
      name: 'Heifers',
      detail: markup`Paddock 12 (400 m<sup>2</sup>)`,
      summary: 'All Day',
      state: joined([markup`<b>Maize Silage</b> 1,200 kg`, markup`<b>Palm Kernel</b> 300 kg`]),
    },
    {
      name: 'Fence the drain along Paddocks 12 to 14 and plant its banks',
      detail: markup`${pictured('M3 20v-2M9 20v-6M15 20V10', 'High')} Target Date Mon 11 Jan 2027`,
    },
    {
      name: '407',
      detail: 'LF, RF\nLB',
      summary: '3 × 2 tubes Orbacef',
      state: 'Fri 1 Jan AM - Sat 2 Jan PM Est.\nMilk Withholding: 6 Milkings',
    },
  ].map(shown);
  /**
   * An arrow function in a field, so the template can hand it over as a value.
   */
  protected readonly row = (row: Shown): RecordRow<Shown> => ({
    ...row,
    before: [remove],
    after: [action('Graze'), action('Add Fertiliser')],
  });
}
