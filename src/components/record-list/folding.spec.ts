import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ActionRunner } from '@/actions/action-runner';
import { NavigationStack } from '@/navigation/navigation-stack';
import { wayTo } from '@/navigation/way-to';
import { tap } from '@/testing/fields';

import { type RecordGroup, RecordGroupsComponent } from './record-groups.component';
import { RecordSectionsComponent } from './record-sections.component';
import { folding, headingOver, orElse, type RecordSection, section } from './record-tabs';

interface Feed {
  externalGUID: string;
}

const feeds = (of: string | number, count: number): Feed[] =>
  Array.from({ length: count }, (_, feed) => ({ externalGUID: `${of}.${feed + 1}` }));
const row = ({ externalGUID }: Feed) => ({ name: externalGUID });

async function open<Page>(page: new () => Page) {
  TestBed.configureTestingModule({
    providers: [ActionRunner, NavigationStack].map((provide) => ({ provide, useValue: {} })),
  });
  const fixture = TestBed.createComponent(page);
  const element = fixture.nativeElement as HTMLElement;
  await fixture.whenStable();
  const shown = () =>
    [...element.querySelectorAll('h2, .row, .note')]
      .map((it) => it.textContent.replace(/\s+/g, ' ').trim())
      .join(' ');
  return { fixture, page: fixture.componentInstance, shown };
}

@Component({
  imports: [RecordSectionsComponent],
  template: `<app-record-sections [sections]="sections()" [of]="feeds" />`,
})
class Days {
  readonly feeds = { detailPage: () => wayTo('AboutPage') };
  readonly sections = signal<RecordSection<Feed>[] | undefined>(undefined);

  show(...days: number[]) {
    this.sections.set([
      headingOver('History', days.length),
      ...days.map((day, place) => folding(day, section(`Day ${day}`, feeds(day, 1), row), place < 2)),
    ]);
  }
}

it('leaves days open or closed as they were, until another farm is chosen', async () => {
  const { fixture, page, shown } = await open(Days);
  page.show(5, 4, 3);
  await fixture.whenStable();
  expect(shown()).toBe('History (3) Day 5 5.1 Day 4 4.1 Day 3');
  await tap(fixture, 'Day 5');
  await tap(fixture, 'Day 3');
  expect(shown()).toBe('History (3) Day 5 Day 4 4.1 Day 3 3.1');
  page.show(6, 5, 4, 3);
  await fixture.whenStable();
  expect(shown()).toBe('History (4) Day 6 6.1 Day 5 Day 4 4.1 Day 3 3.1');

  page.sections.set(undefined);
  await fixture.whenStable();
  expect(shown()).toBe('History');
  page.show(5, 4, 3);
  await fixture.whenStable();
  expect(shown()).toBe('History (3) Day 5 5.1 Day 4 4.1 Day 3');
});

it('says how to get records where there are none, but not while they load', async () => {
  const { fixture, page, shown } = await open(Days);
  page.sections.set([orElse(section('Feeds', [], row), 'They show once they are used.')]);
  await fixture.whenStable();
  expect(shown()).toBe('Feeds They show once they are used.');
  page.sections.set(undefined);
  await fixture.whenStable();
  expect(shown()).toBe('Feeds');
});

@Component({
  imports: [RecordGroupsComponent],
  template: `<app-record-groups [groups]="groups()" (toggled)="turns.push($event)" />`,
})
class Report {
  readonly turns: boolean[] = [];
  readonly groups = signal<RecordGroup<Feed>[]>([]);

  show(cases: Record<string, number>) {
    this.groups.set(
      Object.entries(cases).map(([key, count]) => ({
        key,
        heading: key,
        badge: `(${count})`,
        records: feeds(key[0], count),
        row,
      })),
    );
  }
}

it('shows one group of a report at a time, and its first three records before all of them', async () => {
  const { fixture, page, shown } = await open(Report);
  page.show({ Mastitis: 4, Lameness: 3 });
  await fixture.whenStable();
  await tap(fixture, 'Mastitis(4)');
  expect(shown()).toBe('Mastitis(4) M.1 M.2 M.3 View All Lameness(3)');
  await tap(fixture, 'View All');
  // Another farm is loading.
  page.show({});
  await fixture.whenStable();
  page.show({ Lameness: 3, Mastitis: 5 });
  await fixture.whenStable();
  expect(shown()).toBe('Lameness(3) Mastitis(5) M.1 M.2 M.3 M.4 M.5');
  await tap(fixture, 'Lameness(3)');
  expect(shown()).toBe('Lameness(3) L.1 L.2 L.3 Mastitis(5)');
  await tap(fixture, 'Mastitis(5)');
  await tap(fixture, 'Mastitis(5)');
  expect(shown()).toBe('Lameness(3) Mastitis(5)');
  expect(page.turns).toEqual([true, true, true, false]);
});
