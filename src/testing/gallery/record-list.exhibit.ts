/*
 * Shows a list of records under three tabs, with rows in their different states: overdue, due,
 * marked, empty and very many. Small functions make the cows and their rows, and the sections
 * combine the two, so each section states only what is special about it.
 */
import { Component } from '@angular/core';

import { RecordListComponent } from '@/components/record-list/record-list.component';
import {
  counted,
  late,
  orElse,
  paged,
  type RecordRow,
  section,
  tab,
} from '@/components/record-list/record-tabs';
import { type RecordScreens } from '@/actions/record-screens';
import { wayTo } from '@/navigation/way-to';

interface Cow {
  externalGUID: string;
  number: string;
}

/**
 * The key comes from the number, so numbers within one call must differ: 12 gives "cow 12" and
 * "12".
 */
const cows = (...numbers: (string | number)[]): Cow[] =>
  numbers.map((number) => ({ externalGUID: `cow ${number}`, number: String(number) }));
/**
 * Numbers from 1 up to and including the count.
 */
const many = (count: number) => cows(...Array.from({ length: count }, (_, index) => index + 1));

const action = (name: string) => ({ label: () => name, opens: () => wayTo('AboutPage') });
/**
 * Without the const assertion the tone would be typed as any string instead of "danger".
 */
const remove = { ...action('REMOVE'), tone: 'danger' } as const;
const give = action('Give 2nd Dose');
const complete = action('Complete Treatment');
/**
 * Takes what is special first and the cow later. The special part is spread last and wins: with
 * the summary "Sold", cow 3 still has "Mastitis" as its detail.
 */
const row =
  (says: Partial<RecordRow<Cow>>) =>
  ({ number }: Cow): RecordRow<Cow> => ({
    name: number,
    detail: 'Mastitis',
    summary: '2 tubes of Orbacef',
    before: [remove],
    ...says,
  });

@Component({
  imports: [RecordListComponent],
  template: `<app-record-list title="ANIMAL TREATMENTS" [of]="screens" [tabs]="tabs" />`,
})
export class RecordListExhibit {
  /**
   * The badges are fixed numbers, not counts of the rows: 100 stands over a thousand cows. The
   * empty section shows the text that orElse gives it.
   */
  protected readonly tabs = [
    tab(
      'Treating',
      section('Today', cows(12), row({ state: late('Dose Overdue'), after: [give, complete] })),
      section('Later', cows(407, 1133), row({ state: 'Due PM', after: [give] })),
      counted(
        'Upcoming',
        cows('19-123', 'Heifers from the run-off'),
        row({ state: 'Due Mon 4 Jan 2027 PM', mark: 'IMPORTED' }),
      ),
    ).badged(2),
    tab(
      'Withholding',
      orElse(section('Ready to Be Returned', [], row({})), 'Cows whose milk is clear will show here.'),
      counted(
        'In Withholding',
        many(1000),
        row({ summary: 'Estimated Return to Vat', state: 'Mon 4 Jan 2027 PM' }),
      ),
    ).badged(100),
    tab('Completed', paged(section('Cleared', many(75), row({ summary: 'Sold' })))).noted(
      'That is all there is.',
    ),
  ];
  protected readonly screens: RecordScreens<Cow> = {
    listName: 'animalTreatments',
    detailPage: () => wayTo('AboutPage'),
  };
}
