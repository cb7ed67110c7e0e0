/*
 * Tests where the header's button and the back key lead. A small page hosts the real header, and
 * `open` creates it with fake services. The fakes, the event subscriptions and the page's own
 * output all write to one `log`, so a test compares both what happened and in which order.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ConfirmCancelComponent } from '@/components/confirm-cancel/confirm-cancel.component';
import { EventService } from '@/core/events/event.service';
import { AlertService } from '@/navigation/dialogs/alert.service';
import { NavigationStack } from '@/navigation/navigation-stack';
import { TabsService } from '@/navigation/tabs.service';
import { FirebaseAnalyticsService } from '@/server/analytics/firebase-analytics.service';
import { button, tap } from '@/testing/fields';

import { PageHeaderComponent } from './page-header.component';

/**
 * Allows the diary link throughout, so the tests steer it by the mode and by the faked tabs
 * service.
 */
@Component({
  imports: [ConfirmCancelComponent, PageHeaderComponent],
  template: `
    <page-header
      allowDiaryLink
      #header
      [navigationMode]="mode()"
      [customCancelMethod]="ownWay()"
      (cancelMethod)="log.push('told the page')"
    >
      ADD TREATMENT
      @if (asks()) {
        <app-confirm-cancel modalMessage="Sure?" />
      }
    </page-header>
  `,
})
class Page {
  readonly mode = signal<'back' | 'cancel'>('cancel');
  /**
   * Undefined means that the page has no way of its own. The function's result tells whether it
   * has already navigated.
   */
  readonly ownWay = signal<(() => boolean) | undefined>(undefined);
  /**
   * Puts the confirmation inside the header, where the header finds it as projected content.
   */
  readonly asks = signal(false);
  readonly log: string[] = [];
}

/**
 * `setUp` runs before the first rendering, so the page starts in the wanted state. `answer` is
 * what the person says to the question, and the two other flags are what the tabs service reports.
 */
async function open(
  setUp: (page: Page) => void,
  { answer = false, addFlowCompleted = false, diary = true } = {},
) {
  // The fakes use `log`, which is declared further down. That works because they are called only
  // after the page has been created.
  TestBed.configureTestingModule({
    providers: [
      { provide: AlertService, useValue: { confirm: async () => answer && { choice: 'Confirm' } } },
      { provide: FirebaseAnalyticsService, useValue: { trackEvent: (name: string) => log.push(name) } },
      { provide: NavigationStack, useValue: { pop: async () => void log.push('left') } },
      {
        provide: TabsService,
        useValue: { isAddFlowCompleted: () => addFlowCompleted, isCurrentTabDiaryTab: () => diary },
      },
    ],
  });
  const fixture = TestBed.createComponent(Page);
  const { log } = fixture.componentInstance;
  const events = TestBed.inject(EventService);
  // Logs the event's payload, which is why the expected lists begin with `'cancel'`.
  events.subscribe('pageHeaderComponent:cancelAction', (action) => log.push(action));
  events.subscribe('navigateToDiaryTimeline', () => log.push('to the diary'));
  events.subscribe('cancelAddFlow', () => log.push('add flow cancelled'));
  setUp(fixture.componentInstance);
  await fixture.whenStable();
  return { fixture, log };
}

describe('on the way back', () => {
  // The full way back in its order: the event, the page's output, then the pop from the stack.
  const goes = ['cancel', 'told the page', 'left'];
  // An empty list means that the header stopped before its first step. In the second case the
  // answer would be yes, but the page's own way ends it earlier.
  it.each([
    ['nothing in the way', () => undefined, false, goes],
    ['the page goes its own way', (page: Page) => page.ownWay.set(() => true), true, []],
    ['the page leaves it to the header', (page: Page) => page.ownWay.set(() => false), false, goes],
    ['the person stays', (page: Page) => page.asks.set(true), false, []],
    ['the person is sure', (page: Page) => page.asks.set(true), true, goes],
  ])('%s', async (_, setUp, answer, expected) => {
    const { fixture, log } = await open(setUp, { answer });
    await tap(fixture, 'CANCEL');
    expect(log).toEqual(expected);
  });
});

// The link needs both flags. With only one of them, the button is named "Back" and takes the usual
// way.
it.each([
  [true, true, 'Diary', ['to the diary', 'TreatmentDetail_BackToDiary']],
  [true, false, 'Back', ['cancel', 'told the page', 'left']],
  [false, true, 'Back', ['cancel', 'told the page', 'left']],
])(
  'leads to the diary after a new record was saved there (saved: %s, diary: %s)',
  async (addFlowCompleted, diary, name, expected) => {
    const { fixture, log } = await open((page) => page.mode.set('back'), { addFlowCompleted, diary });
    expect(button(fixture, name)).toBeTruthy();
    await tap(fixture, name);
    expect(log).toEqual(expected);
  },
);

// `diary` is true by default, so with the saved record and the mode `back` all conditions for the
// link hold at first.
it('answers the back key only while it leads to the diary', async () => {
  const { fixture, log } = await open((page) => page.mode.set('back'), { addFlowCompleted: true });
  // The header is the first element of the page's template.
  const header = fixture.debugElement.children[0].componentInstance as PageHeaderComponent;
  expect(header.overrideBackButton()).toBe(true);
  expect(log).toEqual(['add flow cancelled']);
  // The mode alone turns the link off, though the record is still saved and the tab is still the
  // diary.
  fixture.componentInstance.mode.set('cancel');
  await fixture.whenStable();
  expect(header.overrideBackButton()).toBe(false);
});
