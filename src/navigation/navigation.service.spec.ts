/*
 * Runs the navigation service against a real stack in a test app, with small pages in place of the
 * app's own. Most of these show one letter or word, so the text of the `ion-nav` spells the stack
 * from bottom to top: "ABN" is A, B and N. The pages also write what happens to them into the
 * shared list `told`, which is emptied before each test. The tests cover stack changes, the
 * sign-in page, a demanded upgrade, pages opened for an answer, and dialogs.
 */
import { Component, inject, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { EventService } from '@/core/events/event.service';
import { UpgradeAppService, type UpgradeLevel } from '@/server/settings/upgrade-app.service';
import { providePages, startTestApp } from '@/testing/pages';

import { OpenModal } from './modals';
import { NavigationService } from './navigation.service';
import { NavigationStack } from './navigation-stack';
import { AskedPage } from './pages/asked-page';
import { Page } from './pages/page';

const told: string[] = [];

@Component({ template: `{{ selectedMobName() }}` })
class NamedPage extends Page {
  /**
   * Pages opened without a name show "A", among them the sign-in and the upgrade page.
   */
  readonly selectedMobName = input('A');
  readonly stack = inject(NavigationStack);
  override onInit = () => this.tell('starts');
  override pageDidLoad = () => this.tell('loaded');
  override pageWillEnter = () => this.tell('will enter');
  override pageDidEnter = () => this.tell('entered');
  override pageWillLeave = () => this.tell('will leave');
  override onDestroy = () => this.tell('gone');

  private tell(what: string) {
    told.push(`${this.selectedMobName()} ${what}`);
  }
}

@Component({ template: `<button (click)="openModal.close({ choice: 'Ok' })">{{ modalTitle() }}</button>` })
class AskingPage extends Page {
  readonly modalTitle = input('');
  readonly openModal = inject<OpenModal<'OkModalPage'>>(OpenModal);
}

@Component({ template: 'picker' })
class PickerPage extends AskedPage<'AddDrugPage'> {
  readonly allowedDrugCategoryNames = input<readonly string[]>([]);
  override close = super.close;
}

@Component({ template: 'form' })
class FormPage extends Page {
  /**
   * Counts as unsaved input for as long as the page is open, which holds back a demanded upgrade.
   * `service.pop()` closes it all the same, since the stack doesn't ask.
   */
  override canGoBack = () => false;
}

describe('NavigationService', () => {
  let upgrade: UpgradeLevel;
  let service: NavigationService;
  let stack: NavigationStack;

  beforeEach(async () => {
    // The fake service below reads this variable at each call, so a test can change the level
    // midway.
    upgrade = 'notRequired';
    TestBed.configureTestingModule({
      providers: [
        providePages({
          AddDrugPage: { AddDrugPage: PickerPage },
          AddFeedPage: { AddFeedPage: FormPage },
          LoginPage: { LoginPage: NamedPage },
          MobNamePage: async () => ({ MobNamePage: NamedPage }),
          OkModalPage: { OkModalPage: AskingPage },
          UpgradeAppPage: { UpgradeAppPage: NamedPage },
          // The rejection arises only when the page is loaded. A promise rejected in advance would
          // count as unhandled in the tests that never open this page.
          WindPage: () => Promise.reject(new Error('no connection')),
        }),
        { provide: UpgradeAppService, useValue: { getUpgradeLevel: async () => upgrade } },
      ],
    });
    // Has to come before `getActiveNavController()`, which throws while no root stack has
    // registered itself.
    await startTestApp();
    service = TestBed.inject(NavigationService);
    stack = service.getActiveNavController();
    told.length = 0;
  });

  const open = async (names: string) => {
    for (const selectedMobName of names) await service.push('MobNamePage', { selectedMobName });
  };
  const names = () => document.querySelector('ion-nav')?.textContent;

  it.each([
    {
      what: 'replaces the top page',
      from: 'ABC',
      to: 'ABN',
      // With three pages, offset 0 is index 3 - 1 + 0 = 2. N comes in as the fourth, then the one
      // page from index 2 up to N is removed.
      change: () => service.pushPageDirectlyAtOffset(stack, 'MobNamePage', n, undefined, 0),
    },
    {
      what: 'takes the place of a page and all above it',
      from: 'ABCD',
      to: 'AN',
      change: () => service.pushPageDirectlyAtIndex(stack, 'MobNamePage', n, undefined, 1),
    },
    {
      what: 'removes nothing beyond the top',
      from: 'AB',
      to: 'ABN',
      change: () => service.pushPageDirectlyAtIndex(stack, 'MobNamePage', n, undefined, 5),
    },
    {
      what: 'is alone below the bottom',
      from: 'AB',
      to: 'N',
      // The index is raised to 0, so both old pages go.
      change: () => service.pushPageDirectlyAtIndex(stack, 'MobNamePage', n, undefined, -1),
    },
    {
      what: 'replaces an edited record and its form',
      from: 'ABC',
      to: 'AN',
      // Offset -1 is index 3 - 1 - 1 = 1, so B and C go.
      change: () => service.pushPageDirectlyAtOffset(stack, 'MobNamePage', n, undefined, -1),
    },
    {
      what: 'removes what an add flow opened',
      from: 'ABCD',
      to: 'A',
      change: () => service.popPagesAboveStackLength(stack, 1),
    },
    {
      what: 'removes nothing when nothing was opened',
      from: 'AB',
      to: 'AB',
      change: () => service.popPagesAboveStackLength(stack, 2),
    },
    {
      what: 'leaves once, also when a slow save asks for it twice',
      from: 'ABC',
      to: 'AB',
      change: async () => {
        // Kept in a variable, because after the first `leave()` the current page is B, which must
        // stay.
        const page = stack.currentPage();
        await page?.leave();
        await page?.leave();
      },
    },
    {
      what: 'becomes the only page',
      from: 'ABC',
      to: 'N',
      change: () => service.setRoot('MobNamePage', undefined, n),
    },
  ])('$what: $from becomes $to', async ({ from, to, change }) => {
    await open(from);
    await change();
    expect(names()).toBe(to);
    expect(stack.length()).toBe(to.length);
    expect((stack.currentPage() as NamedPage).selectedMobName()).toBe(to.at(-1));
  });

  // The table above may use this before its declaration, because its functions run only within the
  // tests.
  const n = { selectedMobName: 'N' };

  it('tells a page what becomes of it, under the names of the app', async () => {
    // An explicit `undefined` must not override the input's default: the page still has to be
    // called "A".
    await service.push('MobNamePage', { selectedMobName: undefined });
    await service.push('MobNamePage', { selectedMobName: 'B' });
    await service.pop();
    // Only the lines of A are compared, as those of B come in between. A covered page stays alive,
    // so A enters twice but starts and loads once.
    expect(told.filter((line) => line.startsWith('A'))).toEqual([
      'A starts',
      'A loaded',
      'A will enter',
      'A entered',
      'A will leave',
      'A will enter',
      'A entered',
    ]);
    expect(told.at(-1)).toBe('B gone');
  });

  it('never leaves a stack empty', async () => {
    await open('A');
    await Promise.all([service.pop(), service.pop()]);
    expect(names()).toBe('A');
  });

  it('goes on with the next page after one that could not be loaded', async () => {
    await expect(service.push('WindPage')).rejects.toThrow('no connection');
    await open('A');
    expect(names()).toBe('A');
  });

  it('never closes the sign-in page for another one, as somebody may be signing in', async () => {
    await service.navigateOnStartup();
    // `splice(0)` also empties the list, so whatever the second call did to a page would show up
    // below.
    expect(told.splice(0)).toContain('A entered');
    await service.navigateOnStartup();
    expect(told).toEqual([]);
  });

  it('stays on the sign-in page when a link has chosen another one just before the sign-out', async () => {
    await service.setRoot('LoginPage');
    await service.setRoot('MobNamePage', undefined, n);
    // "A" is the sign-in page; the refused one would show "N".
    expect(names()).toBe('A');
  });

  it('demands an upgrade when a form is done, and once', async () => {
    await service.initialize();
    await service.push('AddFeedPage');
    // Raised only now, so that `initialize` doesn't already open the upgrade page.
    upgrade = 'essential';
    const setRoot = vi.spyOn(service, 'setRoot');
    const eventService = TestBed.inject(EventService);
    for (let times = 0; times < 2; times++) eventService.publish('user:essential-upgrade');
    // Nothing signals that a page did not open, so this leaves a premature one the time to appear.
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(names()).toBe('Aform');

    await service.pop();
    await vi.waitFor(() => expect(service.isUpgradeDemanded()).toBe(true));
    // The upgrade counts as demanded just before the stack changes, so the change itself is still
    // to be awaited.
    await stack.idle();
    expect(setRoot).toHaveBeenCalledTimes(1);
  });

  describe('pages that are opened for an answer', () => {
    const penicillin = { drug: 'Penicillin', category: 'Mastitis', shouldAddToCabinet: true };
    const ask = async () => {
      const answer = service.ask('AddDrugPage', { allowedDrugCategoryNames: [] });
      await stack.idle();
      // The promise is wrapped in an object: returned by itself, it would make `ask` wait for the
      // answer that the test has yet to give.
      return { answer, picker: stack.currentPage() as PickerPage };
    };

    it('give their first one before they leave', async () => {
      await open('A');
      const { answer, picker } = await ask();
      told.length = 0;
      picker.close(penicillin);
      picker.close({ ...penicillin, drug: 'Other' });
      expect(await answer).toEqual(penicillin);
      // The answer arrives while the picker is still open and before any page is told of a change.
      expect([picker.isPageOpen(), told]).toEqual([true, []]);
      await stack.idle();
      expect(names()).toBe('A');
    });

    it.each([
      ['by the back key', () => service.pop()],
      ['by a link or a sign-out', () => service.setRoot('LoginPage')],
      ['with the form beneath', () => service.popPagesAboveStackLength(stack, 1)],
    ])('give nothing when they are left %s', async (_, leave) => {
      // B plays the form beneath the picker. Cutting the three pages down to one removes both.
      await open('AB');
      const { answer } = await ask();
      await leave();
      expect(await answer).toBeUndefined();
    });

    it('need nobody who waits', async () => {
      await open('A');
      await service.push('AddDrugPage', { allowedDrugCategoryNames: [] });
      (stack.currentPage() as PickerPage).close(penicillin);
      await stack.idle();
      expect(names()).toBe('A');
    });

    // Without the passed-on rejection, the caller would wait forever for an answer that no page
    // can give.
    it('tell whoever asked when they can not be loaded', async () => {
      await expect(service.ask('WindPage', { windSpeed: null, windDirection: null })).rejects.toThrow(
        'no connection',
      );
    });
  });

  describe('modal pages', () => {
    // `expect.fail()` throws while there is no button yet, which makes `waitFor` try again.
    const shown = () =>
      vi.waitFor(() => document.querySelector<HTMLElement>('ion-modal button') ?? expect.fail());

    it('give their one answer', async () => {
      const answer = service.openModal('OkModalPage', { modalTitle: 'Sure?' }, 'danger');
      const button = await shown();
      expect(button.textContent).toBe('Sure?');
      expect(button.closest('ion-modal')?.classList).toContain('danger');
      button.click();
      expect(await answer).toEqual({ choice: 'Ok' });
    });

    it('are closed before the app gets a new root page, and then answer nothing', async () => {
      const answer = service.openModal('OkModalPage', {});
      await shown();
      void service.openModal('OkModalPage', {});
      // Both dialogs have to be there first, so that the new root page has more than the top one
      // to close.
      await vi.waitFor(() => expect(document.querySelectorAll('ion-modal button')).toHaveLength(2));
      await service.setRoot('MobNamePage');
      expect(await answer).toBeUndefined();
      expect(document.querySelector('ion-modal')).toBeNull();
    });
  });
});
