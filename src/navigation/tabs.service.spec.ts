/*
 * Drives TabsService through the real navigation and tab components, with small pages that show
 * little more than their names. The tests switch tabs, push pages and start, cancel or finish the
 * entry of a new record, then read from the DOM which pages the visible tab holds. The setup opens
 * the tabs page and tells the service which tab is the diary, so each test starts with the same
 * two tabs.
 */
import { Component, input, viewChild } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { providePages, startTestApp } from '@/testing/pages';

import { NavigationService } from './navigation.service';
import { HiddenTabsBasePage } from './pages/hidden-tabs-base-page';
import { OptionalTabsBasePage } from './pages/optional-tabs-base-page';
import { Page } from './pages/page';
import { TabSetComponent } from './tabs/tab-set.component';
import { TabsService } from './tabs.service';

/**
 * Shared by all tests and filled by the diary page, so the setup empties it.
 */
const told: string[] = [];

@Component({ imports: [TabSetComponent], template: `<app-tab-set [rootPages]="rootPages" />` })
class TabsPage extends Page {
  readonly rootPages = ['VantelleLandingPage', 'ReportsLandingPage'] as const;
  readonly tabs = viewChild.required(TabSetComponent);
  /**
   * Leads the navigation into the selected tab: `navigation.push` in the tests adds to that tab's
   * stack, not to the one that holds the tabs page.
   */
  override innerStack = () => this.tabs().getSelected()?.stack;
}

/**
 * The blank at the end of each template keeps the names apart when the text of stacked pages is
 * read as one string.
 */
@Component({ selector: 'page-diary', template: 'diary {{ openTab() }} ' })
class DiaryPage extends Page {
  /**
   * Shown in the template, so a test can see which part of the diary was asked for.
   */
  readonly openTab = input('');
  /**
   * `push` returns the new length, and `void` drops it so that the hook returns nothing.
   */
  override pageWillEnter = () => void told.push('diary entered');
  override pageWillLeave = () => void told.push('diary left');
}
@Component({ selector: 'page-reports', template: 'reports ' })
class ReportsPage extends Page {}
@Component({ selector: 'page-chooser', template: 'chooser ' })
class ChooserPage extends Page {}
@Component({ selector: 'page-form', template: 'form ' })
class FormPage extends HiddenTabsBasePage {}
@Component({ selector: 'page-detail', template: 'detail ' })
class DetailPage extends OptionalTabsBasePage {
  readonly readOnly = input(false);
  /**
   * Decides for each opened page, by its input, whether the tabs disappear. FormPage hides them
   * without asking.
   */
  override shouldHideTabs = () => this.readOnly();
}

describe('TabsService', () => {
  let service: TabsService;
  let navigation: NavigationService;
  let tabs: TabSetComponent;
  let app: ComponentFixture<unknown>;

  beforeEach(async () => {
    // The names are those the app navigates to, the pages are the small ones above. A record
    // therefore begins with the page that shows "chooser".
    TestBed.configureTestingModule({
      providers: providePages({
        TabsPage: { TabsPage },
        VantelleLandingPage: { VantelleLandingPage: DiaryPage },
        ReportsLandingPage: { ReportsLandingPage: ReportsPage },
        RecordPage: { RecordPage: ChooserPage },
        AddTreatmentPage: { AddTreatmentPage: FormPage },
        TreatmentDetailPage: { TreatmentDetailPage: DetailPage },
      }),
    });
    app = await startTestApp();
    navigation = TestBed.inject(NavigationService);
    service = TestBed.inject(TabsService);
    await navigation.setRoot('TabsPage');
    // The tab set exists only once the tabs page is shown, so it is fetched after `setRoot`.
    tabs = (navigation.getActiveNavController().currentPage() as TabsPage).tabs();
    service.setTabInfo(tabs, 0);
    told.length = 0;
  });

  const selectTab = (index: number) => tabs.select(tabs.getByIndex(index));
  const diary = () => tabs.getByIndex(0);
  /** What the selected tab holds, from the bottom to the top. */
  const seen = async () => {
    // Waits for the transitions of the stack first and for the rendering after that. Read sooner,
    // the DOM could still hold a page on its way out.
    await tabs.getSelected()?.stack.idle();
    await app.whenStable();
    // Each opened tab has its own `ion-nav`, and those not selected are hidden by style but stay
    // in the DOM. Pages under the top one remain in the element too, which is why a stack reads as
    // "diary detail chooser".
    const nav = [...document.querySelectorAll<HTMLElement>('app-tab-set ion-nav')].find(
      (element) => element.style.display !== 'none',
    );
    return nav?.textContent?.trim().replace(/\s+/g, ' ');
  };

  it('opens a tab when it is first selected, and tells its page of each coming and going', async () => {
    await selectTab(0);
    await selectTab(1);
    expect(await seen()).toBe('reports');
    await selectTab(0);
    expect(await seen()).toBe('diary');
    expect(told).toEqual(['diary entered', 'diary left', 'diary entered']);
  });

  describe('the way of a new record', () => {
    it('started elsewhere on a fresh start: a cancel leads back', async () => {
      await selectTab(1);
      // A double tap opens one chooser.
      await Promise.all([service.startAddFlow(tabs, diary()), service.startAddFlow(tabs, diary())]);
      expect(await seen()).toBe('diary chooser');
      expect(service.isCurrentTabDiaryTab()).toBe(true);

      await service.cancelAddFlow(tabs);
      // The cancel does two things: it returns to the tab where the flow began, and it takes the
      // chooser off the diary, as the next check shows.
      expect(await seen()).toBe('reports');
      await selectTab(0);
      expect(await seen()).toBe('diary');
    });

    it('started from a page in the diary: a cancel leads back to that page', async () => {
      await selectTab(0);
      await navigation.push('TreatmentDetailPage');
      await service.startAddFlow(tabs, diary());
      expect(await seen()).toBe('diary detail chooser');
      await service.cancelAddFlow(tabs);
      expect(await seen()).toBe('diary detail');
    });

    it('started while a page is being left: a cancel leaves nothing behind', async () => {
      await selectTab(0);
      await navigation.push('TreatmentDetailPage');
      // Not awaited on purpose: the flow has to start while the detail page is still on its way
      // out. That page must not count as the one to return to.
      void navigation.pop();
      await service.startAddFlow(tabs, diary());
      await navigation.push('TreatmentDetailPage');
      await service.cancelAddFlow(tabs);
      expect(await seen()).toBe('diary');
    });

    it('cancelled before the chooser is there', async () => {
      await selectTab(0);
      await selectTab(1);
      void service.startAddFlow(tabs, diary());
      // Waits just for the flag, not for the chooser, so the cancel falls between the start of the
      // flow and the arrival of its page.
      await vi.waitUntil(() => service.isAddFlowStarted());
      await service.cancelAddFlow(tabs);
      expect(await seen()).toBe('reports');
      await selectTab(0);
      expect(await seen()).toBe('diary');
    });

    it('finished: the next one takes the place of its pages', async () => {
      await selectTab(1);
      await service.startAddFlow(tabs, diary());
      await navigation.push('TreatmentDetailPage');
      // Finishing marks the flow but takes no pages away. The next start clears them, so the stack
      // reads "diary chooser" with no detail page in between.
      service.finishAddFlow();
      expect(service.isAddFlowCompleted()).toBe(true);

      await service.startAddFlow(tabs, diary());
      expect(await seen()).toBe('diary chooser');
      expect(service.isAddFlowCompleted()).toBe(false);
      await service.cancelAddFlow(tabs);
      // The second flow began in the diary, so its cancel stays there and doesn't go back to the
      // reports.
      expect(await seen()).toBe('diary');
    });

    it('ends when the diary is seen again after it was finished, and no sooner', async () => {
      const steps: boolean[][] = [];
      // Stands for the diary coming into view, and notes the two flags after the cleanup. While
      // the flow is running they stay at started and not completed; after the finish both are
      // cleared.
      const seeDiary = () => {
        service.cleanupAddFlow();
        steps.push([service.isAddFlowStarted(), service.isAddFlowCompleted()]);
      };
      await selectTab(0);
      await service.startAddFlow(tabs, diary());
      seeDiary();
      service.finishAddFlow();
      expect(service.isAddFlowCompleted()).toBe(true);
      seeDiary();
      expect(steps).toEqual([
        [true, false],
        [false, false],
      ]);
    });
  });

  it('leads to the timeline from anywhere', async () => {
    await selectTab(1);
    await service.navigateToVantelleTimeline(tabs, diary());
    // The word "timeline" comes from the `openTab` input of the diary page, so this checks the tab
    // switch and the parameter together.
    expect(await seen()).toBe('diary timeline');
  });

  it('gives the whole screen to the pages that need it, and takes it back', async () => {
    await selectTab(0);
    const steps = [service.isFullScreen()];
    const after = async (change: Promise<unknown>) => {
      await change;
      steps.push(service.isFullScreen());
    };
    await after(navigation.push('AddTreatmentPage'));
    await after(navigation.push('TreatmentDetailPage', { readOnly: true }));
    await after(navigation.pop());
    await after(
      navigation.pushPageDirectlyAtOffset(
        diary().stack,
        'TreatmentDetailPage',
        { readOnly: false },
        undefined,
        0,
      ),
    );
    // In order: the diary, the form, the read-only detail, the form again after the pop, and a
    // detail page that isn't read-only and so gives the tabs back.
    expect(steps).toEqual([false, true, true, true, false]);

    await navigation.push('AddTreatmentPage');
    await selectTab(1);
    // The form is still on top of the diary, but the answer follows the selected tab. Coming back
    // to the diary makes it full screen again without any new push.
    expect(service.isFullScreen()).toBe(false);
    await selectTab(0);
    expect(service.isFullScreen()).toBe(true);
  });
});
