/*
 * Shows TabsPage in a test app with small pages whose templates are single words, so that the text
 * of a tab spells out its stack from the bottom to the top. The tests tap buttons or publish
 * events, as a user or another part of the app would, and then wait for that text. Pages with
 * inputs print them, which makes the arguments of a navigation visible too. Sessions, stored
 * records and the server come from the shared test helpers.
 */
import { Component, input } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { NavigationService } from '@/navigation/navigation.service';
import { Page } from '@/navigation/pages/page';
import { TabsService } from '@/navigation/tabs.service';
import { OkModalPage } from '@/pages/dialogs/ok-modal.page';
import { asNew } from '@/records/merge/edit';
import { Paddock } from '@/records/paddock';
import { FarmService } from '@/server/farm-data/farm.service';
import { type FakeServer } from '@/testing/fake-server';
import { providePages, startTestApp } from '@/testing/pages';
import { emptyDevice, signIn } from '@/testing/signed-in';

import { TabsPage } from './tabs.page';

@Component({ selector: 'page-diary', template: 'diary {{ openTab() }} ' })
class DiaryPage extends Page {
  /**
   * Printed by the template: 'diary timeline' and 'diary recordings' tell which part of the diary
   * was asked for.
   */
  readonly openTab = input('');
  readonly openMhc = input(false);
}
@Component({ selector: 'page-farm', template: 'farm ' })
class FarmPage extends Page {}
@Component({ selector: 'page-chooser', template: 'chooser ' })
class ChooserPage extends Page {}
@Component({ selector: 'page-detail', template: 'detail ' })
class DetailPage extends Page {}
@Component({ selector: 'page-check', template: 'check ' })
class CheckPage extends Page {
  /**
   * Static, because the navigation creates the page and a test has no instance to set it on. The
   * test that depends on it sets it before each event.
   */
  static isSaved = false;
  /**
   * This page acts as a form that holds unsaved entries: it refuses to go back, and whether it can
   * be left depends on the flag above.
   */
  override canGoBack = () => false;
  override leaveSaved = async () => CheckPage.isSaved;
}
@Component({ selector: 'page-support', template: 'support {{ expandMilk() }}' })
class SupportPage extends Page {
  readonly expandMilk = input(false);
}

describe('TabsPage', () => {
  let app: ComponentFixture<unknown>;
  let events: EventService;
  let navigation: NavigationService;
  let server: FakeServer;

  beforeEach(async () => {
    server = await emptyDevice();
    TestBed.configureTestingModule({
      providers: providePages({
        OkModalPage: { OkModalPage },
        TabsPage: { TabsPage },
        VantelleLandingPage: { VantelleLandingPage: DiaryPage },
        MyFarmLandingPage: { MyFarmLandingPage: FarmPage },
        RecordPage: { RecordPage: ChooserPage },
        TreatmentDetailPage: { TreatmentDetailPage: DetailPage },
        MhcFarmSummaryPage: { MhcFarmSummaryPage: CheckPage },
        SupportLandingPage: { SupportLandingPage: SupportPage },
      }),
    });
    app = await startTestApp();
    events = TestBed.inject(EventService);
    navigation = TestBed.inject(NavigationService);
  });

  // The label for screen readers goes before the visible text. The record button is found as
  // 'Record' or as 'Cancel', depending on whether a new record is under way.
  const button = (name: string) =>
    [...document.querySelectorAll<HTMLElement>('nav button')].find(
      (one) => (one.ariaLabel ?? one.textContent?.trim()) === name,
    );
  // A missing button is passed over without an error. The test then fails at the text it expects
  // next.
  const tap = async (name: string) => {
    button(name)?.click();
    await app.whenStable();
  };
  const told = () => document.querySelector('ion-modal')?.textContent;
  // Read from the element around the Diary button. It is inert while a new record is being made,
  // so that the user can't switch tabs in the middle of it.
  const tabsRest = () => button('Diary')?.parentElement?.inert;
  /** What the selected tab holds, from the bottom to the top. */
  const sees = (pages: string) =>
    vi.waitFor(() => {
      // The tabs not selected stay in the document with display none. A tab without text is
      // skipped as well, since its page may not have been drawn yet.
      const tab = [...document.querySelectorAll<HTMLElement>('app-tab-set ion-nav')].find(
        (nav) => nav.style.display !== 'none' && nav.textContent,
      );
      // Line breaks and repeated spaces between the pages' texts are reduced to one space, so that
      // 'diary detail detail' can be compared as a whole.
      expect(tab?.textContent?.trim().replace(/\s+/g, ' ')).toBe(pages);
    });

  it('opens on the tab that was left, unless it is told another', async () => {
    await navigation.setRoot('TabsPage');
    await sees('diary');
    await tap('My Farm');
    await sees('farm');

    await navigation.setRoot('TabsPage', undefined, { initialTabIndex: 0 });
    await sees('diary');
    // The index 0 handed over before wasn't stored, so this start goes back to My Farm, the tab
    // last chosen by a tap.
    await navigation.setRoot('TabsPage');
    await sees('farm');
    await tap('Diary');
    expect(TestBed.inject(TabsService).isCurrentTabDiaryTab()).toBe(true);
  });

  it('leads a new record from its button to the diary, and back with a second tap', async () => {
    await navigation.setRoot('TabsPage');
    await tap('My Farm');
    await tap('Record');
    await sees('diary chooser');
    // The buttons may become inert a little after the chooser is drawn, hence the wait.
    await vi.waitFor(() => expect(tabsRest()).toBe(true));
    await tap('Cancel');
    // Cancelling leads back to the tab where the new record was begun, not to the diary that
    // showed the chooser.
    await sees('farm');

    await tap('Record');
    await sees('diary chooser');
    // Saving ends the flow but doesn't navigate: the tabs can be used again, and the button is
    // called 'Record' once more. The way to the timeline is a separate event.
    events.publish('record:updated', []);
    await app.whenStable();
    expect(tabsRest()).toBe(false);
    expect(button('Record')).toBeDefined();
    events.publish('navigateToDiaryTimeline');
    await sees('diary timeline');
  });

  // The last text is what the diary shows after a tap on its button. For support it is a bare
  // 'diary', which proves that the chooser didn't stay behind in the hidden tab.
  it.each([
    ['mhcPushNotification:openedApp', 'diary recordings', 'diary recordings'],
    ['supportMilk:open', 'support true', 'diary'],
  ] as const)('ends the way of a new record where %s leads elsewhere', async (topic, there, diary) => {
    await navigation.setRoot('TabsPage');
    await tap('Record');
    await sees('diary chooser');
    events.publish(topic);
    await sees(there);
    await vi.waitFor(() => expect([tabsRest(), !!button('Record')]).toEqual([false, true]));
    await tap('Diary');
    await sees(diary);
  });

  it('follows a reminder once the page on top has saved what it holds, and only then', async () => {
    await navigation.setRoot('TabsPage');
    await sees('diary');
    await navigation.push('MhcFarmSummaryPage');
    // The refusal comes first: the same page then has to be left by the second event, without
    // being opened again.
    for (const [isSaved, there] of [
      [false, 'diary check'],
      [true, 'diary recordings'],
    ] as const) {
      CheckPage.isSaved = isSaved;
      events.publish('mhcPushNotification:openedApp');
      // The text 'diary check' is already there before the event. Without this pause the check
      // would pass before a wrong navigation had time to show.
      await app.whenStable();
      await sees(there);
    }
  });

  it('leads back to the first page of the tab that is tapped again', async () => {
    await navigation.setRoot('TabsPage');
    await sees('diary');
    await navigation.push('TreatmentDetailPage');
    await navigation.push('TreatmentDetailPage');
    await tap('My Farm');
    await sees('farm');
    // The first tap comes from another tab and merely switches, so both detail pages are still
    // there. The second one finds the diary selected and clears what lies above its first page.
    await tap('Diary');
    await sees('diary detail detail');
    await tap('Diary');
    await sees('diary');
  });

  it('starts the other tabs afresh for a new farm, and leaves the one on the screen', async () => {
    await navigation.setRoot('TabsPage');
    await sees('diary');
    await navigation.push('TreatmentDetailPage');
    await tap('My Farm');
    await sees('farm');
    await navigation.push('TreatmentDetailPage');
    events.publish('farmSelector:selected', { id: 2 });
    // The tab on the screen keeps its detail page. The diary was hidden and had one as well, which
    // is gone when it is opened next.
    await sees('farm detail');
    await tap('Diary');
    await sees('diary');
  });

  it('tells of another farm that nobody has chosen', async () => {
    await navigation.setRoot('TabsPage');
    // The second farm has no name, so the message shows its id alone, and 'Home' follows the 1.
    events.publish('farmSelector:replaced', { id: 1, userFarmName: 'Home' }, { id: 2 });
    await vi.waitFor(() => expect(told()).toContain('now shows 2 instead of 1 Home'));
  });

  it('tells at once that no farm is left, and what waits there to be sent, also while a form is open', async () => {
    await signIn([{ id: 100 }]);
    // Keeps the two paddocks in the queue. Signing in without any farm afterwards turns them into
    // records left behind, which the message has to mention.
    server.offline = true;
    await TestBed.inject(FarmService).saveAndSubmit({
      paddocks: [new Paddock(100), new Paddock(100)].map(asNew),
    });
    await signIn([]);
    await navigation.setRoot('TabsPage');
    await sees('diary');
    // A form is open on purpose. A change to another farm would wait for it to close, but here the
    // event carries no new farm, so the message comes at once.
    await navigation.push('MhcFarmSummaryPage');
    await sees('diary check');
    events.publish('farmSelector:replaced', { id: 100 });
    await vi.waitFor(() => expect(told()).toContain('You have no access to data for any farm.'));
    expect(told()).toContain(
      '2 records of farm 100 have not been sent yet. They are sent when somebody from that farm logs in',
    );
  });

  it('follows a request that came before its tabs were there', async () => {
    // Not awaited yet, so that the event can be published as soon as the page is in the document,
    // possibly before its first tab is ready. The request must be kept until then and not be
    // dropped.
    const opening = navigation.setRoot('TabsPage');
    await vi.waitFor(() => expect(document.querySelector('page-tabs')).not.toBeNull());
    events.publish('mhcPushNotification:openedApp');
    await opening;
    await sees('diary recordings');
  });
});
