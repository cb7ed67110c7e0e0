/*
 * Renders the list page inside a small host component and checks what a person would see and what
 * their taps set off. Tests feed the host's `tabs` and `openTab` signals, wait until the fixture
 * is stable, then read headings, rows and buttons from the page's elements. Navigation and actions
 * are replaced by fakes that write to the shared `log`, and tracked screens end up in `views`.
 * Both are emptied before each test, so an expectation covers that test alone.
 */
import { Component, input, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { FarmSelectorComponent } from '@/components/farm-selector/farm-selector.component';
import { ListPageComponent } from '@/components/list-page/list-page.component';
import { OnlineStatusBarComponent } from '@/components/online-status-bar/online-status-bar.component';
import { PageHeaderComponent } from '@/components/page-header/page-header.component';
import { EventService } from '@/core/events/event.service';
import { ActionRunner } from '@/actions/action-runner';
import { type RecordAction } from '@/actions/record-action';
import { type RecordScreens } from '@/actions/record-screens';
import { NavigationStack } from '@/navigation/navigation-stack';
import { wayTo } from '@/navigation/way-to';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { button, tap } from '@/testing/fields';

import { RecordListComponent } from './record-list.component';
import {
  counted,
  late,
  paged,
  type RecordRow,
  type RecordTab,
  section,
  tab,
  tabOnDemand,
  withoutHeading,
} from './record-tabs';

interface Mob {
  externalGUID: string;
}

/**
 * Numbers from 1, so two calls give new objects with the same identities. That is how a test
 * imitates records that are loaded again.
 */
const mobs = (count: number): Mob[] =>
  Array.from({ length: count }, (_, index) => ({ externalGUID: `Mob ${index + 1}` }));
const log: string[] = [];
const action = (name: string): RecordAction<Mob> => ({ label: () => name, opens: () => wayTo('AboutPage') });
const give = action('Give Dose');
const remove = action('REMOVE');
/**
 * REMOVE lies on the left and appears when the row is pushed to the right. Give Dose lies on the
 * right and appears when it is pushed to the left.
 */
const row = ({ externalGUID }: Mob): RecordRow<Mob> => ({
  name: externalGUID,
  state: late('Dose Overdue'),
  before: [remove],
  after: [give],
});
/**
 * The second tab keeps the value "Completed" although its label reads "Returned": `openTab` and
 * the screen names go by the value, the tab's text by the label.
 */
const tabsOf = (due: number, upcoming: number, returned: number) => [
  tab('Treating', section('Today', mobs(due), row), counted('Upcoming', mobs(upcoming), row)).badged(due),
  tab('Completed', paged(withoutHeading(mobs(returned), row))).labelled('Returned'),
];

@Component({ selector: 'page-header', template: '' })
class NoHeader {
  readonly allowDiaryLink = input();
  readonly customCancelMethod = input();
}
@Component({ selector: 'app-farm-selector, app-online-status-bar', template: '' })
class Nothing {}

@Component({
  imports: [RecordListComponent],
  template: `
    <app-record-list
      title="DRENCHES"
      screenName="DrenchTreatmentList"
      [of]="mobs"
      [tabs]="tabs()"
      [openTab]="openTab()"
    />
  `,
})
class Page {
  /**
   * Starts as `undefined`, the state in which records are still loading. No earlier tabs exist
   * then, so the page has none to show.
   */
  readonly tabs = signal<RecordTab<Mob>[] | undefined>(undefined);
  readonly openTab = signal<string | undefined>(undefined);
  readonly mobs: RecordScreens<Mob> = {
    listName: 'drenchTreatments',
    detailPage: ({ externalGUID }) => wayTo('MobNamePage', { selectedMobName: externalGUID }),
  };
}

let fixture: ComponentFixture<Page>;
let page: Page;
let views: string[];
const element = () => fixture.nativeElement as HTMLElement;
/**
 * Queries afresh at each call, since rows and headings may be drawn anew between two expectations.
 */
const all = (selector: string) => [...element().querySelectorAll<HTMLElement>(selector)];
const texts = (selector: string) => all(selector).map((it) => it.textContent.replace(/\s+/g, ' ').trim());
const rows = () => all('.row.go').length;

beforeEach(async () => {
  views = [];
  // The fakes below write to this same array, so it is emptied in place.
  log.length = 0;
  TestBed.configureTestingModule({
    providers: [
      {
        provide: ActionRunner,
        useValue: {
          run: (action: RecordAction<Mob>, [mob]: Mob[]) =>
            log.push(`${action.label([mob])} ${mob.externalGUID}`),
        },
      },
      {
        provide: NavigationStack,
        useValue: {
          push: (_: string, { selectedMobName }: { selectedMobName: string }) =>
            log.push(`open ${selectedMobName}`),
        },
      },
      { provide: FirebaseAnalyticsService, useValue: { trackView: (name: string) => views.push(name) } },
    ],
  });
  // Has to happen before the component is created, because the first creation fixes what the test
  // module contains.
  TestBed.overrideComponent(ListPageComponent, {
    remove: { imports: [FarmSelectorComponent, OnlineStatusBarComponent, PageHeaderComponent] },
    add: { imports: [NoHeader, Nothing] },
  });
  fixture = TestBed.createComponent(Page);
  page = fixture.componentInstance;
  await fixture.whenStable();
});

async function show(tabs: RecordTab<Mob>[] | undefined) {
  page.tabs.set(tabs);
  await fixture.whenStable();
}

// A badge of 100 is cut to "99+", and one of 0 disappears. Likewise "Upcoming" has no number when
// its count is 0 and reads "Upcoming (2)" with two records.
it('heads each section, also an empty one, and counts what can wait', async () => {
  await show(tabsOf(100, 0, 3));
  expect(texts('[role=tab]')).toEqual(['Treating 99+', 'Returned']);
  expect(texts('h2')).toEqual(['Today', 'Upcoming']);
  await show(tabsOf(0, 2, 3));
  expect(texts('[role=tab]')).toEqual(['Treating', 'Returned']);
  expect(texts('h2')).toEqual(['Today', 'Upcoming (2)']);
});

// Of 71 records, 50 are drawn, then 70. Loading empties the tabs but keeps their labels and the
// raised limit, so 70 rows return with the records. The next step allows 90, which covers all 71,
// and the button goes.
it('shows 50 finished records and 20 more when asked, also after they were loaded again', async () => {
  page.openTab.set('Completed');
  await show(tabsOf(1, 1, 71));
  expect(rows()).toBe(50);
  await tap(fixture, 'View More');
  await show(undefined);
  expect(texts('[role=tab]')).toEqual(['Treating', 'Returned']);
  expect(rows()).toBe(0);
  await show(tabsOf(1, 1, 71));
  expect(rows()).toBe(70);
  await tap(fixture, 'View More');
  expect(rows()).toBe(71);
  expect(texts('button')).not.toContain('View More');
});

// An emptied tab on demand has no sections at all, so "Cleared" goes. "Today" belongs to an
// ordinary tab, which keeps its headings while it has no records.
it('shows no headings over years of records while they are read', async () => {
  const tabs = [tab('Treating', section('Today', mobs(1), row))];
  page.openTab.set('Completed');
  await show([...tabs, tabOnDemand('Completed', () => [section('Cleared', mobs(1), row)])]);
  expect(texts('h2')).toEqual(['Cleared']);
  await show(undefined);
  expect(texts('h2')).toEqual([]);
  page.openTab.set('Treating');
  await fixture.whenStable();
  expect(texts('h2')).toEqual(['Today']);
});

it('counts each tab as a screen, each time a person comes to it', async () => {
  const enter = async () => {
    element().dispatchEvent(new CustomEvent('ionViewDidEnter'));
    await fixture.whenStable();
  };
  document.body.append(element());
  await enter();
  await show(tabsOf(1, 1, 1));
  // Entering without tabs counts nothing, as there is no screen name yet. The name is counted once
  // the tabs arrive, and newly loaded tabs with the same name don't count again.
  expect(views).toEqual(['DrenchTreatmentList_TreatingTab']);
  await show(tabsOf(2, 1, 1));
  all('[role=tab]')[1].click();
  await fixture.whenStable();
  all('[role=tab]')[1].click();
  await enter();
  const events = TestBed.inject(EventService);
  events.publish('pageHeaderComponent:cancelAction', 'cancel');
  await fixture.whenStable();
  for (const listName of ['vaccineTreatments', 'drenchTreatments'] as const) {
    events.publish('record:added', listName);
    await fixture.whenStable();
  }
  // The four are the first tap on the second tab, the page entered again, the header's cancel
  // event, and a record added to this page's own list. The repeated tap and the record of the
  // other list add nothing.
  expect(views.slice(1)).toEqual(Array(4).fill('DrenchTreatmentList_CompletedTab'));
  element().remove();
});

describe('a row', () => {
  // With this width, a row stays open when it is pushed more than 50 pixels, half of the way.
  const widthOfOptions = 100;
  beforeEach(async () => {
    // The test's page has no layout of its own.
    vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(widthOfOptions);
    // The slide captures the pointer at its first real movement, but the mouse events sent below
    // carry no pointer id.
    HTMLElement.prototype.setPointerCapture = () => undefined;
    await show(tabsOf(2, 0, 0));
  });
  afterEach(() => void vi.restoreAllMocks());

  /** Answers how far aside the row stays. */
  async function push(index: number, distance: number) {
    const row = all('.row.go')[index];
    // A pressed button is part of each event, because the slide takes a move without one as a
    // release outside the row and stops listening.
    const point = (type: string, clientX: number) =>
      row.dispatchEvent(new MouseEvent(type, { clientX, bubbles: true, buttons: 1 }));
    point('pointerdown', 200);
    // The touch makes this row the active one, and its actions are drawn only then. Without the
    // wait they would measure 0, and the row couldn't move.
    await fixture.whenStable();
    point('pointermove', 200 + distance);
    point('pointerup', 200 + distance);
    // A browser sends a click after the finger is lifted, also after a slide. The row has to
    // swallow that one.
    row.click();
    // No transition runs here, yet a closing row waits for its end before its actions go. The
    // event must bubble, since the listener sits on the row's parent.
    row.dispatchEvent(new Event('transitionend', { bubbles: true }));
    await fixture.whenStable();
    return aside(row);
  }

  const aside = (row: HTMLElement) => row.parentElement!.style.getPropertyValue('--aside');

  // 5 pixels are below the slack of 8, so the second push still counts as a tap.
  it('opens by a tap, and by a finger that trembles', async () => {
    await push(0, 0);
    await push(1, 5);
    expect(log).toEqual(['open Mob 1', 'open Mob 2']);
    expect(texts('.after')).toEqual([]);
  });

  // 40 pixels are less than half of 100, so the row slides back. 300 are cut to the full width of
  // 100, and 60 are enough to open the other side.
  it('stays aside when pushed far enough, and offers what can be done with that record', async () => {
    expect(await push(0, -40)).toBe('0px');
    expect(await push(0, -300)).toBe('-100px');
    await tap(fixture, 'Give Dose');
    expect(await push(1, 60)).toBe('100px');
    await tap(fixture, 'REMOVE');
    expect(log).toEqual(['Give Dose Mob 1', 'REMOVE Mob 2']);
  });

  // The push by 0 is a plain tap on an open row: it closes the row and opens no record, which is
  // why the log stays empty.
  it('closes by a tap, or when another is touched', async () => {
    await push(0, -80);
    expect(await push(0, 0)).toBe('0px');
    await push(0, -80);
    await push(1, -80);
    expect(all('.row.go').map(aside)).toEqual(['0px', '-100px']);
    expect(button(fixture, 'Give Dose')).toBeTruthy();
    expect(log).toEqual([]);
  });

  // Running an action leaves the buttons unfolded. It takes the second tap on "Actions for Mob 2"
  // to fold them away.
  it('offers the same without a finger', async () => {
    await tap(fixture, 'Actions for Mob 2');
    expect(texts('app-action-buttons button')).toEqual(['Give Dose', 'REMOVE']);
    await tap(fixture, 'REMOVE');
    expect(log).toEqual(['REMOVE Mob 2']);
    await tap(fixture, 'Actions for Mob 2');
    expect(texts('app-action-buttons')).toEqual([]);
  });
});
