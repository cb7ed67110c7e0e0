/*
 * Builds a very long list, a heading and a thousand folding sections, to show how it scrolls and
 * folds under the strip. The sections are made once, and each turns its feeds into rows through
 * the same function.
 */
import { Component, signal } from '@angular/core';

import { IconComponent } from '@/components/icon/icon.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { RecordSectionsComponent } from '@/components/record-list/record-sections.component';
import { folding, headingOver, type RecordRow, section } from '@/components/record-list/record-tabs';
import { markup } from '@/core/texts/markup';
import { wayTo } from '@/navigation/way-to';

interface Feed {
  externalGUID: string;
}

/**
 * The day is part of the key, so feeds of different days never share one: day 4 with two feeds
 * gives "4 0" and "4 1".
 */
const feeds = (day: number, count: number): Feed[] =>
  Array.from({ length: count }, (_, feed) => ({ externalGUID: `${day} ${feed}` }));
const row = (): RecordRow<Feed> => ({
  name: 'Herd A',
  detail: markup`Paddock 12 (400 m<sup>2</sup>)`,
  summary: 'AM',
  state: markup`<b>Maize Silage</b> 1,200 kg`,
});

/** Years of days that fold, under a strip that stays. */
@Component({
  imports: [IconComponent, ListPageComponent, RecordSectionsComponent],
  template: `
    <app-list-page title="FEED RECORDS">
      <button aboveList class="row low"><span>Last Grazed</span><app-icon name="down" /></button>
      <app-record-sections [sections]="sections()" [of]="feeds" />
      <p class="note">That is all there is.</p>
    </app-list-page>
  `,
})
export class FoldingListExhibit {
  protected readonly feeds = { detailPage: () => wayTo('AboutPage') };
  /**
   * Day 0 is headed "Day 1000" and the count goes down from there. Sections hold one, two or three
   * feeds in turn, 1999 in all, and only the first seven get true as last argument.
   */
  protected readonly sections = signal([
    headingOver<Feed>('History'),
    ...Array.from({ length: 1000 }, (_, day) =>
      folding(day, section(`Day ${1000 - day}`, feeds(day, (day % 3) + 1), row), day < 7),
    ),
  ]);
}
